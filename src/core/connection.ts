import type { ImStatus } from '~/platform/im'
import { log } from '~/platform/log'
import { Value } from './Notifier'

/** The messaging connection, and whether anyone looks at the app: the state of this run, not of a user. */
export const connection = {
  /** Connects in a row that the messaging service refused because of the token. */
  tokenRetryCount: 0,
  /** Null until the messaging service has told its first status. */
  imStatus: new Value<ImStatus | null>(null),
  /** False while the app is in the background: players stop when it turns false. */
  isForeground: new Value(true),
}

/** The engine's connection has changed; whoever wants to react watches `connection.imStatus`. */
export function onConnectionStatusChanged(status: ImStatus | null): void {
  if (status === null) return
  log(`IM连接状态变化: ${status}`)
  if (status === 'connected') connection.tokenRetryCount = 0
  connection.imStatus.set(status)
}

export function setAppForeground(isForeground: boolean): void {
  log(`App状态: ${isForeground ? '前台' : '后台'}`)
  connection.isForeground.set(isForeground)
}
