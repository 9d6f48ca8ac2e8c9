import { currentMainTabProvider, teenagerModeState } from '~/core/appState'
import { pageStack } from '~/navigation/navigation'

/** Where messages are on the screen anyway, and in the teenager mode, no notice lies over the page. */
export function mayShowTopNotice(): boolean {
  const path = pageStack.top?.path ?? ''
  const onMessageTab = path === '/' && currentMainTabProvider().state === 'message'
  return !path.startsWith('/chat/') && !onMessageTab && !teenagerModeState().state.enabled
}
