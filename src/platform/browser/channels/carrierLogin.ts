import { isPhone } from '../isPhone'
import type { Channel } from './Channel'

const answers = {
  agreed: { code: 6000, operator: 'CM' },
  cancelled: { code: 6002, message: '用户取消登录' },
  failed: { code: 6001, message: '获取登录凭证失败' },
}

/** The login by the number of the phone's card, which only the local service offers. */
export const carrierLogin: Channel = ({ openApp, emit, addresses }) => {
  let number = ''
  const tell = (event: object) => emit('carrier_login_events', event)
  return {
    async setUp() {
      if (isPhone()) number = await (await import('./numberOfPhone')).numberOfPhone(addresses.web)
    },
    isInitSuccess: () => ({ result: number !== '' }),
    checkVerifyEnable: () => ({ result: number !== '' }),
    preLogin: () => (number ? { code: 7000, message: number } : { code: 7001, message: '预取号失败' }),
    async openAuthPage({ layout }) {
      const answer = await (await import('./askIdentity')).askIdentity(openApp, 'carrier', { layout })
      for (const code of answer?.events ?? []) tell({ code })
      const { result = 'failed', code } = answer ?? {}
      if (result === 'silent') return new Promise(() => {})
      if (result === 'otherNumber' || result === 'close') tell({ action: result })
      return result === 'agreed' || result === 'failed'
        ? { ...answers[result], ...(code && { message: code }) }
        : answers.cancelled
    },
    // There is nothing to close: the page closes with its answer.
    dismiss: () => null,
  }
}
