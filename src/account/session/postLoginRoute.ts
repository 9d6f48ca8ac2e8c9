import { readStoredRegComplete } from '~/core/KeyValueStore'
import { currentSessionProvider, type Session } from '~/core/session'
import { go } from '~/navigation/navigation'
import { log } from '~/platform/log'
import { getUserInfo } from './storedSession'

/**
 * Whether the user still has to fill in the profile. The stored session is asked first, then the one just
 * received.
 */
export function shouldEnterFillInformation(fallback: Session | null): boolean {
  const stored = readStoredRegComplete()
  const storedSession = getUserInfo()
  const result = !stored && !(storedSession ?? fallback)?.regComplete
  log(
    `shouldEnterFillInformation: storage.regComplete=${stored}, ` +
      `storage.session.regComplete=${storedSession?.regComplete ?? null}, ` +
      `fallback.regComplete=${fallback?.regComplete ?? null}, result=${result}`,
  )
  return result
}

/** The location of the page where a new user fills in the profile. */
export function buildRoute(fallback: Session | null): string {
  const session = getUserInfo() ?? fallback
  const inviteCode = session?.inviteCode ? `&inviteCode=${encodeURIComponent(session.inviteCode)}` : ''
  const confirmSex = `&confirmSex=${session?.confirmSex ?? false}`
  return `/fill-information?needInviteCode=${session?.needInviteCode ?? ''}${inviteCode}${confirmSex}`
}

export function routeAfterLogin(): void {
  const session = currentSessionProvider.state
  go(shouldEnterFillInformation(session) ? buildRoute(session) : '/')
}
