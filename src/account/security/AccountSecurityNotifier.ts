import { AsyncNotifier } from '~/core/AsyncNotifier'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { guardedHere } from '~/ui/guardedHere'
import { authorizeAlipay, hasAlipay } from '../otherApps/authorizeAlipay'
import { weChatAuth } from '../otherApps/weChatAuth'
import { securityApi, type UserSecurityInfo } from './securityApi'

const askAlipay = guardedHere(
  async (here, page: AbortSignal) => {
    if (!(await hasAlipay())) return null
    const { authInfo } = await securityApi.requestAlipayAuthInfo({}, { signal: here })
    here.throwIfAborted()
    return authorizeAlipay(authInfo, page)
  },
  (error) => tellFailure(error, '支付宝授权失败，请稍后再试'),
)

/** The apps to which the user's money can be paid out. */
const payApps = {
  weChat: {
    field: 'bindWeChat',
    askForCode: (page: AbortSignal) => weChatAuth.authorize('bind', page),
    bind: securityApi.requestBindWeChat,
    bound: '绑定微信成功',
    unbind: securityApi.requestUnbindWeChat,
  },
  alipay: {
    field: 'bindAliPay',
    askForCode: askAlipay,
    bind: securityApi.requestBindAlipay,
    bound: '绑定支付宝成功',
    unbind: securityApi.requestUnbindAlipay,
  },
} as const
export type PayApp = keyof typeof payApps

/** What is bound to the account; binds and unbinds. Lives as long as its page. */
export class AccountSecurityNotifier extends AsyncNotifier<UserSecurityInfo> {
  constructor(private readonly page: AbortSignal) {
    super((signal) => securityApi.getAccountSecurity({}, { signal }), page)
  }

  /** Binds the user's account in WeChat or Alipay. The user may take any time in the other app. */
  async bind(name: PayApp): Promise<void> {
    const app = payApps[name]
    const code = await app.askForCode(this.page)
    if (!code) return
    try {
      await app.bind({ code })
      if (!this.page.aborted) showToast(app.bound)
    } finally {
      // After a failure too: the service may have bound the app although its answer was lost.
      await this.load()
    }
  }

  async unbind(name: PayApp): Promise<void> {
    const app = payApps[name]
    try {
      await app.unbind()
      if (this.page.aborted) return
      const { data } = this.state
      if (data) this.publish({ phase: 'data', data: { ...data, [app.field]: false } })
      showToast('解绑成功')
    } finally {
      await this.load()
    }
  }
}
