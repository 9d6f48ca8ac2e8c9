import { isForeground } from '~/core/appState'
import { handleChannelCodeAndClipboard } from './helpCodes'

/** Looks for an invitation after the login and at each return to the app. */
export function start({ signal }: { signal: AbortSignal }): void {
  const stop = isForeground.subscribe((isBack) => isBack && handleChannelCodeAndClipboard(signal))
  signal.addEventListener('abort', stop, { once: true })
  void handleChannelCodeAndClipboard(signal)
}
