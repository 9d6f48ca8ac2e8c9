import { flag, type RecordOf, record, secret, text } from '~/core/record'
import { post } from '~/net/endpoint'

/** How safe the account is, and what is bound to it. */
export const UserSecurityInfo = record('UserSecurityInfo', {
  bindAliPay: flag(),
  bindWeChat: flag(),
  /** The bound phone number, with only some of its digits; empty when no number is bound. */
  mobile: text(),
  security: flag(),
  hasRealName: flag(),
  /** What the user reads before they unbind an app or change their number. */
  untieWeChatText: text(),
  untieAliPayText: text(),
  changeMobileText: text(),
})
export type UserSecurityInfo = RecordOf<typeof UserSecurityInfo>

/** The request with which Alipay is asked, signed by the service. */
export const AliAuthInfo = record('AliAuthInfo', { authInfo: secret(text()) })

export interface MobileAndCode {
  readonly mobile: string
  readonly code: string
}

export const securityApi = {
  getAccountSecurity: post('user/app/security', UserSecurityInfo),
  requestBindMobile: post('user/acct/info/bindMobile').takes<MobileAndCode>(),
  requestChangeMobile: post('user/acct/info/changeMobile').takes<MobileAndCode>(),
  requestBindWeChat: post('user/acct/info/bindWeixin').takes<{ code: string }>(),
  requestUnbindWeChat: post('user/acct/info/uniteWeixin'),
  requestBindAlipay: post('user/acct/info/bindAlipay').takes<{ code: string }>(),
  requestUnbindAlipay: post('user/acct/info/uniteAlipay'),
  requestAlipayAuthInfo: post('user/acct/login/alipayAuthInfo', AliAuthInfo),
  /** Asks whether the account may be closed. The question after a refusal tells the user why: nothing else does. */
  requestCheckDestroy: post('user/acct/login/checkDestroy', undefined, { quiet: true }),
  requestDestroyAccount: post('user/acct/login/destroyAccountV1').takes<{
    reason: string
  }>(),
}
