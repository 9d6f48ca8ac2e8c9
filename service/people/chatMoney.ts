import { perWorld } from '../world'
import type { Person } from './Person'

const DAY = 24 * 60 * 60 * 1000
const FIRST_COINS = 300
const FREE_MESSAGES = 3
const YUAN_A_COIN = 0.05

interface Charge {
  readonly coins: number
  /** Yuan that the receiver gets for answering within a day, "" for a free message. */
  readonly presentCash: string
  /** Yuan that the sender gets now, as the answer to paid messages. */
  readonly receivedCash: string
}

/** Men pay for their messages to women, who earn a part of it by answering. */
class ChatMoney {
  readonly #coins = new Map<number, number>()
  readonly #used = new Map<number, number>()
  /** By receiver and sender: what an answer is worth. */
  readonly #open = new Map<string, { coins: number; until: number }[]>()

  constructor(private readonly now: () => number) {}

  coinsOf(userId: number): number {
    return this.#coins.get(userId) ?? FIRST_COINS
  }

  freeMessagesOf(userId: number): number {
    return Math.max(0, FREE_MESSAGES - (this.#used.get(userId) ?? 0))
  }

  /** Coins a message. */
  priceOf(from: Person, to: Person): number {
    if (from.sex !== 'Male' || to.sex !== 'Female' || to.kind === 'ai') return 0
    const price = to.level > 20 ? 5 : 2
    return from.vip ? Math.ceil(price / 2) : price
  }

  /** Null when the sender has neither free messages nor the coins. */
  charge(from: Person, to: Person): Charge | null {
    const price = this.priceOf(from, to)
    const livesHere = from.phone === null
    const isFree = price === 0 || (!livesHere && this.freeMessagesOf(from.id) > 0)
    if (!isFree && !livesHere) {
      const left = this.coinsOf(from.id) - price
      if (left < 0) return null
      this.#coins.set(from.id, left)
    }
    if (price > 0) this.#used.set(from.id, (this.#used.get(from.id) ?? 0) + 1)
    const coins = isFree ? 0 : price
    if (coins > 0) {
      const pair = `${to.id} ${from.id}`
      this.#open.set(pair, [...(this.#open.get(pair) ?? []), { coins, until: this.now() + DAY }])
    }
    return { coins, presentCash: yuan(coins), receivedCash: this.#earn(from.id, to.id) }
  }

  #earn(userId: number, from: number): string {
    const pair = `${userId} ${from}`
    const open = this.#open.get(pair)?.filter(({ until }) => until > this.now()) ?? []
    this.#open.delete(pair)
    return yuan(open.reduce((sum, { coins }) => sum + coins, 0))
  }
}

const yuan = (coins: number) => (coins > 0 ? (coins * YUAN_A_COIN).toFixed(2) : '')

export const chatMoney = perWorld((world) => new ChatMoney(world.now))
