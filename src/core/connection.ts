import type { ImStatus } from '~/platform/im'
import { log } from '~/platform/log'
import { Value } from './Notifier'

/** The messaging connection, and whether anyone looks at the app: the state of this run, not of a user. */
export const connection = {
  /** Null until the messaging service has told its first status. */
  imStatus: new Value<ImStatus | null>(null),
  /** False while the app is in the background: players stop when it turns false. */
  isForeground: new Value(true),
}

/** The engine's connection has changed; whoever wants to react watches `connection.imStatus`. */
export function onConnectionStatusChanged(status: ImStatus): void {
  log(`IM连接状态变化: ${status}`)
  connection.imStatus.set(status)
}

export function setAppForeground(isForeground: boolean): void {
  log(`App状态: ${isForeground ? '前台' : '后台'}`)
  connection.isForeground.set(isForeground)
}
