import { json } from '~/core/record'
import { Session } from '~/core/session'
import { post } from '~/net/endpoint'

export const loginApi = {
  requestSmsCode: post('user/acct/login/getSmsCode', json()).takes<{ mobile: string }>(),
  loginByMobile: post('user/acct/login/mobile', Session).takes<{
    mobile: string
    code: string
    shuMeiDeviceId: string
  }>(),
  loginByWeChat: post('user/acct/login/weixin', Session).takes<{
    code: string
    shuMeiDeviceId: string
  }>(),
  loginByCarrierToken: post('user/acct/login/mobileQuick', Session).takes<{
    loginToken: string
    shuMeiDeviceId: string
  }>(),
  loginByHuawei: post('user/acct/login/harmony', Session).takes<{ code: string }>(),
  /** Takes back the cancellation of an account; `message` is the token that came with the refused login. */
  revokeDestroy: post('user/acct/login/revokeDestroy', json()).takes<{ message: string }>(),
  /** Tells the service that the user has opened one of the agreements. */
  checkedProtocol: post('user/acct/login/checkedProtocol', json(), { quiet: true }),
}
