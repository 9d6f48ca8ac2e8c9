import { currentMainTabProvider } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'

/** The peer of the chat that is open; empty when none is. */
export const currentChatTarget = perUser(() => new Value(''))

export const setCurrentChatTarget = (targetId: string): void => currentChatTarget().set(targetId)

export const isTeenagerMode = (): boolean => Boolean(KeyValueStore.current.readString('teenager_pw'))

/** Where messages are on the screen anyway, and in the teenager mode, no notice lies over the page. */
export function mayShowTopNotice(): boolean {
  const path = pageStack.top?.path ?? ''
  const onMessageTab = path === '/' && currentMainTabProvider().state === 'message'
  return !path.startsWith('/chat/') && !onMessageTab && !isTeenagerMode()
}
