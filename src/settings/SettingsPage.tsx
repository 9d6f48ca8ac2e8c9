import { buildAgreementLinks, openAgreement } from '~/account/agreements'
import { logout } from '~/account/session/logout'
import { openBeautyPreview, openFeeSettings } from '~/call/public'
import { openWebView } from '~/media/public'
import { usePage } from '~/navigation/usePage'
import { isOhos } from '~/platform/current'
import { SettingPage } from '~/ui/controls/SettingPage'
import { SettingCard, SettingRow } from '~/ui/controls/SettingRow'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { errorToMessage } from '~/ui/feedback/errors'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { openApplyInvoice } from '~/wallet/public'
import css from './SettingsPage.module.css'

export default function SettingsPage({ customerUrl }: { customerUrl: string }) {
  const { signal } = usePage()
  const [logOut] = useGuarded(
    async () => {
      const sure = await showConfirmDialog('退出登录后将无法收到TA的消息了，确定退出吗？', {
        title: '退出提示',
        signal,
      })
      if (!sure) return
      await runWithLoadingDialog('正在退出登录...', logout)
      showToast('已退出登录')
    },
    (error) => showToast(`退出登录失败: ${errorToMessage(error)}`),
  )
  const contact = () => {
    if (customerUrl) void openWebView(customerUrl, { title: '联系客服' })
    else showToast('客服链接未配置')
  }
  return (
    <SettingPage title="设置">
      <SettingCard>
        {!isOhos() && <SettingRow title="美颜设置" onClick={() => void openBeautyPreview()} />}
        <SettingRow title="收费设置" onClick={() => void openFeeSettings()} />
      </SettingCard>
      <SettingCard>
        <SettingRow title="申请发票" onClick={() => void openApplyInvoice()} />
        <SettingRow title="联系客服" onClick={contact} />
        {buildAgreementLinks().map((link, index) => (
          <SettingRow
            key={link.url}
            title={['用户协议', '隐私政策'][index]}
            onClick={() => openAgreement(link, signal)}
          />
        ))}
      </SettingCard>
      <button type="button" className={css.logout} onClick={() => void logOut()}>
        退出登录
      </button>
    </SettingPage>
  )
}
