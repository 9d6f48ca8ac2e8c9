import { currentMainTabProvider, teenagerModeState } from '~/core/appState'
import { pageStack } from '~/navigation/navigation'

/**
 * Whether a notice may lie over the page: not where messages are on the screen anyway, nor while the app is locked for
 * children.
 */
export function mayShowTopNotice(): boolean {
  const path = pageStack.top?.path ?? ''
  const onMessageTab = path === '/' && currentMainTabProvider().state === 'message'
  return !path.startsWith('/chat/') && !onMessageTab && !teenagerModeState().state.enabled
}
