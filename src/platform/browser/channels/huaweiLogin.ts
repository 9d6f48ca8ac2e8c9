import type { Channel } from './Channel'
import { numberOfPhone } from './numberOfPhone'

const messages = { cancelled: '已取消授权', failed: '华为账号授权失败' }

/** The login by the phone's own account, which only the local service offers. */
export const huaweiLogin: Channel = ({ openApp, addresses }) => ({
  getQuickLoginAnonymousPhone: async () => ({ anonymousPhone: await numberOfPhone(addresses.web) }),
  async login() {
    const { result, code } = (await (await import('./askIdentity')).askIdentity(openApp, 'huawei')) ?? {
      result: 'failed',
    }
    if (result === 'silent') return new Promise(() => {})
    if (result === 'agreed') return { success: true, code, message: '' }
    return { success: false, code: '', message: messages[result === 'cancelled' ? result : 'failed'] }
  },
})
