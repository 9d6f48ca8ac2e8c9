import { flag, type RecordOf, record, secret, text } from '~/core/record'
import { post } from '~/net/endpoint'

/** How safe the account is, and what is bound to it. */
export const UserSecurityInfo = record('UserSecurityInfo', {
  bindAliPay: flag(),
  bindWeChat: flag(),
  /** Empty when none is bound. */
  mobile: text(),
  security: flag(),
  hasRealName: flag(),
  /** What the user reads before unbinding. */
  untieWeChatText: text(),
  untieAliPayText: text(),
  changeMobileText: text(),
})
export type UserSecurityInfo = RecordOf<typeof UserSecurityInfo>

/** What Alipay is asked with, signed by the service. */
export const AliAuthInfo = record('AliAuthInfo', { authInfo: secret(text()) })

export interface MobileAndCode {
  readonly mobile: string
  readonly code: string
}

const untoasted = { untoasted: true }

export const securityApi = {
  getAccountSecurity: post('user/app/security', UserSecurityInfo, untoasted),
  requestBindMobile: post('user/acct/info/bindMobile', undefined, untoasted).takes<MobileAndCode>(),
  requestChangeMobile: post('user/acct/info/changeMobile', undefined, untoasted).takes<MobileAndCode>(),
  requestBindWeChat: post('user/acct/info/bindWeixin').takes<{ code: string }>(),
  requestUnbindWeChat: post('user/acct/info/uniteWeixin'),
  requestBindAlipay: post('user/acct/info/bindAlipay').takes<{ code: string }>(),
  requestUnbindAlipay: post('user/acct/info/uniteAlipay'),
  requestAlipayAuthInfo: post('user/acct/login/alipayAuthInfo', AliAuthInfo, untoasted),
  /** The dialog after a refusal tells why. */
  requestCheckDestroy: post('user/acct/login/checkDestroy', undefined, untoasted),
  requestDestroyAccount: post('user/acct/login/destroyAccountV1').takes<{ reason: string }>(),
}
