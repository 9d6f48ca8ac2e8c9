import { json } from '~/core/record'
import { Session } from '~/core/session'
import { post } from '~/net/endpoint'

/** The pages of the login tell of a failure in their own words. */
const untoasted = { untoasted: true }

export const loginApi = {
  requestSmsCode: post('user/acct/login/getSmsCode', json(), untoasted).takes<{ mobile: string }>(),
  loginByMobile: post('user/acct/login/mobile', Session, untoasted).takes<{
    mobile: string
    code: string
    shuMeiDeviceId: string
  }>(),
  loginByWeChat: post('user/acct/login/weixin', Session, untoasted).takes<{
    code: string
    shuMeiDeviceId: string
  }>(),
  loginByCarrierToken: post('user/acct/login/mobileQuick', Session, untoasted).takes<{
    loginToken: string
    shuMeiDeviceId: string
  }>(),
  loginByHuawei: post('user/acct/login/harmony', Session, untoasted).takes<{ code: string }>(),
  /** Takes back the cancellation of an account; `message` is the token that came with the refused login. */
  revokeDestroy: post('user/acct/login/revokeDestroy', json(), untoasted).takes<{ message: string }>(),
  /** Tells the service that the user has opened one of the agreements. */
  checkedProtocol: post('user/acct/login/checkedProtocol', json(), { quiet: true }),
}
