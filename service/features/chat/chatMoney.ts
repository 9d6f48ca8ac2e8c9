import type { RelationShipChargeInfo } from '~/social/paidRelation/paidRelation'
import { dayOf } from '../../dates'
import { earningsOf, yuanText } from '../../Ledger'
import { messagePriceOf, type Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { relations } from '../../people/relations'
import { perWorld, type World } from '../../world'
import { priceOf as priceOfCall } from '../calls/callMoney'
import { priceOf as priceOfTalk } from '../companionCalls/OngoingTalks'
import { GIVEN_MESSAGES, GIVEN_MESSAGES_LEVEL } from '../intimacy/privileges'

const DAY = 24 * 60 * 60 * 1000
const FREE_MESSAGES = 3
/** A greeting costs as much as so many messages. */
const GREETING_MESSAGES = 2

interface Charge {
  readonly coins: number
  /** Yuan that the receiver gets for an answer within a day; "" for a free message. */
  readonly presentCash: string
  /** Yuan that the sender gets now, because this message answers paid ones. */
  readonly receivedCash: string
}

/** Men pay for their messages to women, who earn a part of it by answering. */
class ChatMoney {
  /** How many of their free messages users have sent, by the keys of `#freeMessages`. */
  readonly #sentFree = new Map<string, number>()
  /** What an answer is worth, in coins; by the one who answers and the one who is answered. */
  readonly #rewards = new Map<string, { coins: number; until: number }[]>()

  constructor(private readonly world: World) {}

  /** What the sender may write to somebody for nothing: each user's first messages, and some a day to a close friend. */
  #freeMessages(from: Person, to: Person): { key: string; left: number }[] {
    const isClose = relations(this.world).between(from.id, to.id).level >= GIVEN_MESSAGES_LEVEL
    const today = `${from.id} ${to.id} ${dayOf(this.world.now())}`
    const given: [key: string, count: number][] = [
      [`${from.id}`, FREE_MESSAGES],
      [today, isClose ? GIVEN_MESSAGES : 0],
    ]
    return given.map(([key, count]) => ({ key, left: Math.max(0, count - (this.#sentFree.get(key) ?? 0)) }))
  }

  /** The price of so many messages, in coins. Members pay half. */
  priceOf(from: Person, to: Person, messages = 1): number {
    if (from.sex !== 'Male' || to.sex !== 'Female' || to.kind !== 'human') return 0
    const price = messages * messagePriceOf(to)
    return from.vip ? Math.ceil(price / 2) : price
  }

  /** Says in words what each of the two pays for a message. */
  termsOf(me: Person, friend: Person): RelationShipChargeInfo {
    const mine = this.priceOf(me, friend)
    const theirs = this.priceOf(friend, me)
    const free = this.#freeMessages(me, friend).reduce((sum, { left }) => sum + left, 0)
    const lines = [
      mine > 0 && `你给${friend.nickname}发消息：${mine}金币/条`,
      mine > 0 && free > 0 && `还可以免费发送${free}条`,
      theirs > 0 && `${friend.nickname}给你发消息：${theirs}金币/条，你在24小时内回复可以获得收益`,
      mine + theirs === 0 && '你们互发消息都是免费的',
      ...(friend.kind === 'ai'
        ? [`语音通话：${priceOfTalk(this.world, me, friend)}金币/分钟`]
        : [
            `语音通话：${this.#termsOfCall(me, friend, false)}`,
            `视频通话：${this.#termsOfCall(me, friend, true)}`,
          ]),
    ]
    return { title: `你和${friend.nickname}的付费关系`, content: lines.filter(Boolean).join('\n') }
  }

  #termsOfCall(me: Person, friend: Person, isVideo: boolean): string {
    const { payer, price, discount } = priceOfCall(this.world, me, friend, isVideo)
    const notes = [discount, payer === friend && `${friend.nickname}付费`].filter(Boolean).join('，')
    return `${price}金币/分钟${notes && `（${notes}）`}`
  }

  /** Takes the price of a first greeting; false when the sender has too few coins. */
  chargeGreeting(from: Person, to: Person): boolean {
    const price = this.priceOf(from, to, GREETING_MESSAGES)
    if (from.phone !== null && !this.world.ledger.pay(from.id, price, '搭讪', to.id)) return false
    this.#rewardAnswer(to, from, price)
    return true
  }

  /**
   * Takes the price of one message. Gives null when the sender has neither free messages nor the coins; people who live
   * in the service never run out.
   */
  chargeMessage(from: Person, to: Person): Charge | null {
    const price = this.priceOf(from, to)
    const livesHere = from.phone === null
    const free = !livesHere && price > 0 && this.#freeMessages(from, to).find(({ left }) => left > 0)
    const coins = free ? 0 : price
    if (free) this.#sentFree.set(free.key, (this.#sentFree.get(free.key) ?? 0) + 1)
    if (!livesHere && !this.world.ledger.pay(from.id, coins, '聊天消息', to.id)) return null
    this.#rewardAnswer(to, from, coins)
    const receivedCash = yuanText(this.#payReward(from, to))
    return { coins, presentCash: yuanText(earningsOf(coins)), receivedCash }
  }

  /** Promises somebody a part of these coins for an answer within a day. */
  #rewardAnswer(to: Person, from: Person, coins: number): void {
    if (coins === 0) return
    const pair = `${to.id} ${from.id}`
    const reward = { coins, until: this.world.now() + DAY }
    this.#rewards.set(pair, [...(this.#rewards.get(pair) ?? []), reward])
  }

  /** Pays somebody for answering: what the other's messages of the last day were worth, in fen. */
  #payReward(to: Person, from: Person): number {
    const pair = `${to.id} ${from.id}`
    const rewards = this.#rewards.get(pair)?.filter(({ until }) => until > this.world.now()) ?? []
    this.#rewards.delete(pair)
    const coins = rewards.reduce((sum, reward) => sum + reward.coins, 0)
    return this.world.ledger.earn(to.id, coins, '聊天收益', from.id)
  }
}

export const chatMoney = perWorld((world) => new ChatMoney(world))

/**
 * Takes the price of a message from somebody who lives in the service. Gives what its receiver earns by an answer, in
 * yuan.
 */
export function chargeResident(world: World, { from, to }: { from: number; to: number }): string {
  const [sender, receiver] = [world.person(from), world.person(to)]
  if (!sender || !receiver || blocks(world).between(from, to)) return ''
  return chatMoney(world).chargeMessage(sender, receiver)?.presentCash ?? ''
}
