import { log } from '~/platform/log'
import { parseJsonMap } from './json'
import { KeyValueStore, type keptSights } from './KeyValueStore'
import type { RecordType } from './record'

/** Stores what the next start shows until the service has answered. A new login begins without it. */
export const lastSeen = <T>(key: (typeof keptSights)[number], type: RecordType<T>) => ({
  read(): T | null {
    const stored = KeyValueStore.current.readString(key)
    if (stored === null) return null
    try {
      return type.read(parseJsonMap(stored))
    } catch (error) {
      log.error(`${key} cannot be read`, error)
      return null
    }
  },

  keep(value: T): void {
    const text = JSON.stringify(type.write(value))
    if (text !== KeyValueStore.current.readString(key)) void KeyValueStore.current.write(key, text)
  },
})
