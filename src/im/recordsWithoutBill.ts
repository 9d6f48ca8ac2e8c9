import { KeyValueStore } from '~/core/KeyValueStore'

const KEY = 'EXCEPTION_MESSAGE_LIST'
const write = (uids: string[]) => KeyValueStore.current.write(KEY, uids)

/** The ids of call records whose bill was not known when they were written, of all users of the device. */
export const recordsWithoutBill = {
  all(): readonly string[] {
    const uids = KeyValueStore.current.read(KEY)
    return Array.isArray(uids) ? [...new Set(uids.filter((uid) => typeof uid === 'string'))] : []
  },
  add: (uid: string) => write([...recordsWithoutBill.all(), uid]),
  remove: (uid: string) => write(recordsWithoutBill.all().filter((one) => one !== uid)),
}
