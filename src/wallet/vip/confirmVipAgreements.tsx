import { openWebView } from '~/media/public'
import { showRichConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import css from './VipAgreement.module.css'
import type { VipCenterInfo } from './VipCenterInfo'

type Addresses = Pick<VipCenterInfo, 'cyclePayProtocolUrl' | 'protocolUrl'> | null

const open = (url: string | undefined, title: string) =>
  url ? void openWebView(url, { title }) : showToast('协议链接未配置')

/** What the user agrees to by paying again and again. */
export const AutoRenewLink = ({ info }: { info: Addresses }) => (
  <button type="button" className={css.link} onClick={() => open(info?.cyclePayProtocolUrl, '自动续费协议')}>
    《自动续费协议》
  </button>
)

/** What every member agrees to. */
export const ServiceLink = ({ info }: { info: Addresses }) => (
  <button type="button" className={css.link} onClick={() => open(info?.protocolUrl, '增值服务协议')}>
    《增值服务协议》
  </button>
)

/** Asks for the consent that the user has not given in the view; only "yes" is one. */
export async function confirmVipAgreements(info: Addresses, signal: AbortSignal): Promise<boolean> {
  const answer = await showRichConfirmDialog(
    '同意协议',
    <>
      我已阅读且同意
      <AutoRenewLink info={info} />和<ServiceLink info={info} />
    </>,
    '同意并开通',
    { signal },
  )
  return answer === true
}
