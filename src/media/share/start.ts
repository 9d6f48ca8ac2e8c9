import { isForeground } from '~/core/appState'
import { handleChannelCodeAndClipboard } from './helpCodes'

/** Looks for an invitation after the login and at each return to the app. */
export function start({ signal }: { signal: AbortSignal }): void {
  isForeground.subscribe((isBack) => isBack && handleChannelCodeAndClipboard(signal), { signal })
  void handleChannelCodeAndClipboard(signal)
}
