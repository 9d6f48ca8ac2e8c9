import { log } from '~/platform/log'

/**
 * Everything that belongs to the logged-in user. A login session begins with a fresh scope and ends with
 * `end`: its signal aborts, so that late answers change nothing, and all holders made through `perUser`
 * are dropped, so that nothing of one user can reach the next.
 */
class UserScope {
  #controller = new AbortController()
  #holders = new Map<PerUser<unknown>, unknown>()
  #listeners = new Set<() => void>()

  /** Aborts when the session ends. Take it before the first wait and look at it after each. */
  get signal(): AbortSignal {
    return this.#controller.signal
  }

  end(): void {
    const ended = this.#controller
    this.#controller = new AbortController()
    this.#holders = new Map()
    ended.abort(new DOMException('The login session has ended', 'AbortError'))
    for (const listener of [...this.#listeners]) {
      try {
        listener()
      } catch (error) {
        log.error('A listener of the user scope failed', error)
      }
    }
  }

  /** Runs the listener after each end of a login. `perUser` holders are then already those of the next user. */
  onEnd(listener: () => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  holder<H>(key: PerUser<H>, create: (signal: AbortSignal) => H): H {
    if (!this.#holders.has(key)) this.#holders.set(key, create(this.signal))
    return this.#holders.get(key) as H
  }

  has(key: PerUser<unknown>): boolean {
    return this.#holders.has(key)
  }
}

export const userScope = new UserScope()

/** Gives the current user's holder, made on first use. */
export interface PerUser<H> {
  (): H
  /** Whether the current user's holder has been made. */
  exists(): boolean
}

/**
 *     export const conversationList = perUser((signal) => new ConversationListNotifier(signal))
 *     conversationList().load()
 *
 * Never keep the result over a wait: after a logout it belongs to nobody.
 */
export function perUser<H>(create: (signal: AbortSignal) => H): PerUser<H> {
  const holder: PerUser<H> = Object.assign(() => userScope.holder(holder, create), {
    exists: () => userScope.has(holder),
  })
  return holder
}

/**
 * The same with a holder for each key, such as a person's id:
 *
 *     export const giftPanel = perUserAndKey((peerId: string, signal) => new GiftPanelNotifier(peerId, signal))
 *     giftPanel('8').loadGifts()
 */
export function perUserAndKey<K, H>(create: (key: K, signal: AbortSignal) => H): (key: K) => H {
  const holders = perUser((signal) => ({ signal, byKey: new Map<string, H>() }))
  return (key) => {
    const { signal, byKey } = holders()
    const name = JSON.stringify(key)
    const holder = byKey.get(name) ?? create(key, signal)
    byKey.set(name, holder)
    return holder
  }
}
