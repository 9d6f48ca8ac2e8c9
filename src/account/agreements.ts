import { buildSettings } from '~/core/buildSettings'
import { currentEdition } from '~/core/editions'
import { startupFinishedProvider } from '~/core/session'
import { openWebView, openWebViewSheet } from '~/media/public'
import { loginApi } from './login/loginApi'

export interface AgreementLink {
  /** The agreement's name in book-title marks, as it stands in a sentence. */
  readonly label: string
  readonly url: string
  readonly title: string
}

/** The agreements that a login asks for. A Huawei account adds terms of its own. */
export function buildAgreementLinks(huawei = false): AgreementLink[] {
  const { urls, brand } = currentEdition()
  const links = [
    { label: '《服务协议》', url: urls.web + brand.texts.userAgreement, title: '服务协议' },
    { label: '《隐私政策》', url: urls.web + brand.texts.privacyPolicy, title: '隐私政策' },
  ]
  if (!huawei) return links
  const url = buildSettings.huaweiTermsUrl ?? `${urls.web}protocol/huawei-account.html`
  return [...links, { label: '《华为账号用户认证协议》', url, title: '华为账号用户认证协议' }]
}

/** Opens an agreement: in a page, or in a sheet while the app hasn't started. The service is told of its own two. */
export function openAgreement({ url, title }: Omit<AgreementLink, 'label'>, signal?: AbortSignal): void {
  if (buildAgreementLinks().some((link) => link.url === url)) void loginApi.checkedProtocol().catch(() => {})
  if (startupFinishedProvider.state) void openWebView(url, { title })
  else void openWebViewSheet(url, { title, signal })
}
