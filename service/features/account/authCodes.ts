import { randomBytes } from 'node:crypto'
import { CODE, refuse } from '../../call'
import { perWorld } from '../../world'

/** Parties that can say who a user is: another app, the phone's own account, or the carrier of its number. */
export type IdentityProvider = 'weixin' | 'alipay' | 'huawei' | 'carrier'

/**
 * Codes by which the service learns who a user is. An identity provider gives them to the app; each can be used once.
 */
class AuthCodes {
  readonly #accounts = new Map<string, string>()

  /**
   * Makes a code. `account` is the provider's name for the user; for the phone's account and the carrier the phone
   * number.
   */
  issue(provider: IdentityProvider, account: string): string {
    const code = randomBytes(16).toString('hex')
    this.#accounts.set(`${provider} ${code}`, account)
    return code
  }

  /** Gives the account that a code stands for, and ends the code; refuses an unknown or used code. */
  take(provider: IdentityProvider, code: string): string {
    const key = `${provider} ${code}`
    const account = this.#accounts.get(key)
    if (!account) throw refuse(CODE.badRequest, '授权已失效，请重新授权')
    this.#accounts.delete(key)
    return account
  }
}

export const authCodes = perWorld(() => new AuthCodes())
