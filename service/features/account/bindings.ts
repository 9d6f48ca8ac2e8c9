import { perWorld } from '../../world'
import { messengerAccounts } from './accountsElsewhere'
import { phoneOwner } from './phoneOwner'

/** The apps with whose account a user can log in. */
export type OtherApp = 'weixin' | 'alipay'

/** Which accounts of other apps belong to which users: one account has one owner, a user one account an app. */
class Bindings {
  readonly #owners = new Map<string, number>()

  /** The id of the user to whom this account belongs. */
  ownerOf(app: OtherApp, account: string): number | null {
    return this.#owners.get(`${app} ${account}`) ?? null
  }

  has(app: OtherApp, userId: number): boolean {
    return this.#keyOf(app, userId) !== undefined
  }

  /** Binds the account to the user; gives false, and does nothing, when the account belongs to somebody else. */
  bind(app: OtherApp, account: string, userId: number): boolean {
    const owner = this.ownerOf(app, account)
    if (owner !== null && owner !== userId) return false
    this.unbind(app, userId)
    this.#owners.set(`${app} ${account}`, userId)
    return true
  }

  unbind(app: OtherApp, userId: number): void {
    const key = this.#keyOf(app, userId)
    if (key) this.#owners.delete(key)
  }

  #keyOf(app: OtherApp, userId: number): string | undefined {
    return [...this.#owners].find(([key, owner]) => owner === userId && key.startsWith(`${app} `))?.[0]
  }
}

export const bindings = perWorld((world) => {
  const all = new Bindings()
  for (const { account, phone } of messengerAccounts) {
    if (phone) all.bind('weixin', account, phoneOwner(world, phone).id)
  }
  return all
})
