import type { ImStatus } from '~/platform/im'
import { log } from '~/platform/log'
import { Value } from './Notifier'

/** The messaging connection; null until the messaging service has told its first status. */
export const imStatus = new Value<ImStatus | null>(null)

/** Takes up a change of the engine's connection. To react to changes, watch `imStatus`. */
export function onConnectionStatusChanged(status: ImStatus): void {
  log(`IM连接状态变化: ${status}`)
  imStatus.set(status)
}
