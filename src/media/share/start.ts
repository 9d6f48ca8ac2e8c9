import { moments } from '~/core/moments'
import { handleChannelCodeAndClipboard } from './helpCodes'
import { reportShares } from './shareToWeChat'

/** Looks for an invitation code after the login, and whenever the user comes back to the app; reports shares. */
export function start({ signal }: { signal: AbortSignal }): void {
  reportShares(signal)
  moments.userBack.add(() => handleChannelCodeAndClipboard(signal), { signal })
  void handleChannelCodeAndClipboard(signal)
}
