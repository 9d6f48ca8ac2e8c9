import { moments } from '~/core/moments'
import { handleChannelCodeAndClipboard } from './helpCodes'

/** Looks for an invitation code after the login, and whenever the user comes back to the app. */
export function start({ signal }: { signal: AbortSignal }): void {
  moments.userBack.add(() => handleChannelCodeAndClipboard(signal), { signal })
  void handleChannelCodeAndClipboard(signal)
}
