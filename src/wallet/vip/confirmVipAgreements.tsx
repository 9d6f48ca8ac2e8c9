import { openWebView } from '~/media/public'
import { showRichConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import css from './VipAgreement.module.css'
import type { VipCenterInfo } from './VipCenterInfo'

type Addresses = Pick<VipCenterInfo, 'cyclePayProtocolUrl' | 'protocolUrl'> | null

const open = (url: string | undefined, title: string) =>
  url ? void openWebView(url, { title }) : showToast('协议链接未配置')

/** A link to the agreement on automatic renewal. */
export const AutoRenewLink = ({ info }: { info: Addresses }) => (
  <button type="button" className={css.link} onClick={() => open(info?.cyclePayProtocolUrl, '自动续费协议')}>
    《自动续费协议》
  </button>
)

/** A link to the agreement that every member accepts. */
export const ServiceLink = ({ info }: { info: Addresses }) => (
  <button type="button" className={css.link} onClick={() => open(info?.protocolUrl, '增值服务协议')}>
    《增值服务协议》
  </button>
)

/** Asks for the user's consent if they haven't given it in the view. Gives true only when they agree. */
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
