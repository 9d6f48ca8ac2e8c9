import { parseInt } from '~/core/json'
import { KeptList } from '~/core/KeptList'
import { myUserId } from '~/im/userIds'

const kept = new KeptList('companion_calls', 'AI通话保存失败')
const entryId = () => String(myUserId() ?? 0)

interface BilledCall {
  readonly robotId: number
  /** 0 until the service has answered. */
  readonly callId: number
  /** When the call was asked for, in the service's time. */
  readonly askedAt: number
}

/**
 * The user's call with a companion, kept on the device from the request until the service has heard its end: meanwhile
 * the call costs coins, even if the app is gone or has never heard that the call was taken.
 */
export const billedCall = {
  /** Whether there may be such a call; another window may have ended it. */
  exists: (): boolean => kept.entries.some(({ id }) => id === entryId()),

  async read(): Promise<BilledCall | null> {
    const entry = await kept.readAnew(entryId())
    return (
      entry && {
        robotId: parseInt(entry.robotId),
        callId: parseInt(entry.callId),
        askedAt: parseInt(entry.askedAt),
      }
    )
  },

  keep: (call: BilledCall): Promise<void> => kept.add({ id: entryId(), ...call }),

  /** Forgets the call with this id, unless the user has begun another one since. */
  async forget(callId: number): Promise<void> {
    if ((await billedCall.read())?.callId === callId) await kept.remove(entryId())
  },
}
