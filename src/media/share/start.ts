import { isForeground } from '~/core/appState'
import { handleChannelCodeAndClipboard } from './helpCodes'

/** Looks for an invitation code after the login, and whenever the user comes back to the app. */
export function start({ signal }: { signal: AbortSignal }): void {
  isForeground.subscribe((isBack) => isBack && handleChannelCodeAndClipboard(signal), { signal })
  void handleChannelCodeAndClipboard(signal)
}
