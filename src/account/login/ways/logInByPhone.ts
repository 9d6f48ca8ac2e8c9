import { KeyValueStore } from '~/core/KeyValueStore'
import { withTimeout } from '~/core/withTimeout'
import { push } from '~/navigation/navigation'
import { reportEvent } from '../../reportEvent'
import { routeAfterLogin } from '../../session/postLoginRoute'
import { logIn, loginWays } from '../logIn'
import { loginApi } from '../loginApi'
import { authPageLayout } from '../oneClick/authPageLayout'
import { type OneClickAuthResult, oneClickLoginService } from '../oneClick/OneClickLoginService'

/** How long to wait for the carrier. After that, typing the number is quicker. */
const PATIENCE_MS = 3000

/** Logs in with the number that the carrier tells; where that fails, opens the page for typing a number. */
export async function logInByPhone(page: AbortSignal): Promise<void> {
  const visit = await visitCarrier(page)
  if (page.aborted || visit.end === 'cancelled') return
  if (visit.end === 'token') {
    const login = await logIn(loginWays.carrier, { loginToken: visit.token }, page)
    if (login === 'done') return routeAfterLogin()
    oneClickLoginService.resetPrefetch()
    if (login === 'refused') return
  }
  void push('/phone-login')
}

async function visitCarrier(page: AbortSignal): Promise<OneClickAuthResult> {
  const isOffered = KeyValueStore.current.readBool('is_audit_mode') !== true && (await canAsk())
  if (!isOffered || page.aborted) return { end: 'failed' }
  const visit = await oneClickLoginService.openAuthPage(authPageLayout(), report, page)
  if (visit.end === 'failed') oneClickLoginService.resetPrefetch()
  return visit
}

const canAsk = () =>
  withTimeout<boolean>(
    async (answer) => {
      const isNumberKnown = await oneClickLoginService.prefetchNumber()
      answer(isNumberKnown && (await oneClickLoginService.checkVerifyEnable()))
    },
    PATIENCE_MS,
    false,
  )

/** Reports what the user does on the carrier's page; `event` is the carrier's number for it. */
function report(event: number): void {
  if (event === 2) void reportEvent('OpenLogin', 'MobileQuick')
  else if (event >= 3 && event <= 5) void loginApi.checkedProtocol().catch(() => {})
  else if (event === 6 || event === 7) void reportEvent('Privacypolicy', event === 6 ? '1' : '0')
}
