import { useEffect, useState } from 'react'
import { openAgreement } from '~/account/agreements'
import { logout } from '~/account/session/logout'
import { openBeautyPreview } from '~/call/public'
import { currentEdition } from '~/core/editions'
import { openContactServicePage } from '~/media/public'
import { push } from '~/navigation/navigation'
import { usePage } from '~/navigation/usePage'
import { customerServiceUrl } from '~/net/services/customerServiceUrl'
import { isOhos, platform } from '~/platform/current'
import { SettingPage } from '~/ui/controls/SettingPage'
import { SettingCard, SettingRow } from '~/ui/controls/SettingRow'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { openApplyInvoice } from '~/wallet/public'
import { formatCacheSize } from './formatCacheSize'
import { openMessageSettings, openReportRecord, openYouthModeSwitch } from './public'
import css from './SettingsPage.module.css'

export default function SettingsPage() {
  const { signal } = usePage()
  const [cacheBytes, setCacheBytes] = useState(0)
  useEffect(() => void platform.files.cacheSize().then(setCacheBytes), [])

  const [clearCache] = useGuarded(async () => {
    if (cacheBytes < 1024) return showToast('当前没有缓存')
    if (!(await showConfirmDialog('确定清空缓存？', { title: '清空提示', signal }))) return
    await runWithLoadingDialog('正在清理缓存...', () => platform.files.clearCache(), signal)
    setCacheBytes(await platform.files.cacheSize())
    if (!signal.aborted) showToast('缓存已清空')
  })
  const [logOut] = useGuarded(
    async () => {
      const sure = await showConfirmDialog('退出登录后将无法收到TA的消息了，确定退出吗？', {
        title: '退出提示',
        signal,
      })
      if (!sure) return
      await runWithLoadingDialog('正在退出登录...', logout, signal)
      showToast('已退出登录')
    },
    (error) => tellFailure(error, '退出登录失败: '),
  )

  const { urls, brand } = currentEdition()
  const agreement = (title: string, path: string) => (
    <SettingRow title={title} onClick={() => openAgreement({ title, url: urls.web + path }, signal)} />
  )
  return (
    <SettingPage title="设置">
      <SettingCard>
        <SettingRow title="账号与安全" onClick={() => void push('/account-security')} />
        <SettingRow title="消息设置" onClick={() => void openMessageSettings()} />
        {!isOhos() && <SettingRow title="美颜设置" onClick={() => void openBeautyPreview()} />}
        <SettingRow title="隐私设置" onClick={() => void push('/privacy-settings')} />
        <SettingRow title="举报记录" onClick={() => void openReportRecord()} />
      </SettingCard>
      <SettingCard>
        <SettingRow title="联系客服" onClick={() => void openContactService()} />
        <SettingRow title="申请发票" onClick={() => void openApplyInvoice()} />
        {agreement('用户协议', brand.texts.userAgreement)}
        {agreement('隐私政策', brand.texts.privacyPolicy)}
        <SettingRow title="关于我们" onClick={() => void push('/about-us')} />
        <SettingRow
          title="清空缓存"
          trailing={formatCacheSize(cacheBytes)}
          onClick={() => void clearCache()}
        />
        {agreement('个人信息收集清单', brand.texts.personalInfoList)}
        {agreement('第三方信息共享清单', brand.texts.thirdPartyList)}
        <SettingRow title="青少年模式" onClick={() => void openYouthModeSwitch()} />
      </SettingCard>
      <button type="button" className={css.logout} onClick={() => void logOut()}>
        退出登录
      </button>
    </SettingPage>
  )
}

function openContactService(): unknown {
  const url = customerServiceUrl()
  return url ? openContactServicePage(url) : showToast('客服链接未配置')
}
