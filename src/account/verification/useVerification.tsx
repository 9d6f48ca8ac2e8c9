import { useEffect } from 'react'
import { currentEdition } from '~/core/editions'
import { usePage } from '~/navigation/usePage'
import { showRichConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { openAgreement } from '../agreements'
import type { VerificationMode } from '../public'
import { announceVerified } from './announceVerified'
import { type VerifyOutcome, verifyAgreementProvider } from './VerifyAgreementNotifier'
import css from './VerifyPage.module.css'
import { authTypes } from './verificationApi'

/**
 * What the button of a verification page does: asks for the consent where it is missing, runs the check, and closes
 * the page once it is passed, also when that is known only after the page has stopped waiting.
 */
export function useVerification(
  mode: VerificationMode,
  verify: (page: AbortSignal) => Promise<VerifyOutcome>,
): () => void {
  const { signal, pop } = usePage()
  useEffect(() =>
    verifyAgreementProvider().subscribe(({ savedLate }, before) => {
      if (savedLate !== before.savedLate && savedLate?.authType === authTypes[mode]) pop(true)
    }),
  )
  const [run] = useGuarded(async () => {
    const verification = verifyAgreementProvider()
    if (!verification.state.agreed) {
      const question = (
        <>
          请阅读并同意
          <AgreementLink page={signal} />
        </>
      )
      if (!(await showRichConfirmDialog('提示', question, '同意', { cancelText: '不同意', signal }))) return
      verification.setAgreed()
    }
    const { success, message } = await verify(signal)
    if (success) announceVerified()
    if (signal.aborted) return
    showToast(message)
    if (success) pop(true)
  })
  return () => void run()
}

export function AgreementLink({ page }: { page: AbortSignal }) {
  const open = () =>
    openAgreement(
      { url: `${currentEdition().urls.web}protocol/realPeople.html`, title: '真人实名认证协议' },
      page,
    )
  return (
    <button type="button" className={css.link} onClick={open}>
      《真人实名认证协议》
    </button>
  )
}
