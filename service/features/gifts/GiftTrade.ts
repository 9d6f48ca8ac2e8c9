import { isJsonMap, parseInt, parseJsonMap } from '~/core/json'
import { RebateGiftAwardBean, SendGiftEvent } from '~/gift/giftEvents'
import { LiveGiftDto } from '~/gift/models/GiftInfoBeans'
import { ChatGiftBean, giftMessage } from '~/im/messageTypes/giftMessage'
import type { ImContent } from '~/platform/im'
import { yuanText } from '../../Ledger'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { ongoingCalls } from '../calls/OngoingCalls'
import { growCloser } from '../intimacy/closeness'
import { headFrameOf } from '../vip/portraitFrame'
import { allGifts } from './catalogue'

/** The longest time between two gifts of a combo. */
const COMBO_MS = 5000
const THANKS_MS = 6000

export interface Giving {
  readonly from: Person
  readonly to: Person
  readonly gift: LiveGiftDto
  readonly count: number
}

/** All that happens when somebody gives a gift, from the coins to the thanks. */
class GiftTrade {
  readonly #random = new SeededRandom(31)
  readonly #combos = new Map<string, { times: number; at: number }>()
  /** Gifts that are paid for, but whose messages have not come yet. */
  readonly #onTheirWay: Giving[] = []
  readonly #timers = new Set<ReturnType<typeof setTimeout>>()

  constructor(private readonly world: World) {}

  /**
   * Counts a gift that is paid for. Gives what the receiver earns, in yuan. The giver's app sends the message with the
   * gift.
   */
  give(giving: Giving): string {
    const { from, to, gift, count } = giving
    const coins = gift.beans * count
    this.#onTheirWay.push(giving)
    growCloser(this.world, from, to, coins)
    if (ongoingCalls(this.world).areTalking(from, to)) this.#showInCall(giving)
    if (to.kind !== 'human') return ''
    return yuanText(this.world.ledger.earn(to.id, coins, '礼物收益', from.id))
  }

  /** Lets somebody who lives in the service give a gift. */
  giveAsResident(giving: Giving, hasRebate = this.#random.chance(0.4)): void {
    const { from, to, gift, count } = giving
    const presentCash = this.give(giving)
    const content = ChatGiftBean.make({
      ...{ giftId: gift.chatGiftId, giftName: gift.giftName ?? '', giftPic: gift.pic, count },
      ...{ price: gift.beans * count, prodType: gift.prodType, specialParams: gift.specialParams },
    })
    const context = giftMessage.write(content)
    this.world.im.sendCustom({ from: from.id, to: to.id, type: 'Gift', context, presentCash })
    this.#arrived(giving, hasRebate)
  }

  /** Hears each message. If it brings a gift that was paid for, the receiver thanks for the gift. */
  hear(from: number, to: number, content: ImContent): void {
    const giftId = giftIdIn(content)
    const giving = this.#onTheirWay.find(
      (one) => one.from.id === from && one.to.id === to && one.gift.chatGiftId === giftId,
    )
    if (giving) this.#arrived(giving, this.#random.chance(0.25))
  }

  stop(): void {
    for (const timer of this.#timers) clearTimeout(timer)
  }

  #arrived(giving: Giving, hasRebate: boolean): void {
    this.#onTheirWay.splice(this.#onTheirWay.indexOf(giving), 1)
    const { from, to } = giving
    if (hasRebate && to.phone !== null) this.#payRebate(giving)
    if (to.chatty && to.phone === null && from.phone !== null && this.#random.chance(0.4)) this.#thank(giving)
  }

  /** Gives the receiver some coins on top, to return the gift with. */
  #payRebate({ from, to, gift, count }: Giving): void {
    const awardBeans = Math.max(1, Math.round(gift.beans * count * 0.1))
    this.world.ledger.add(to.id, '收礼奖励', { coins: awardBeans, friendId: from.id })
    const award = { awardBeans, gift: LiveGiftDto.write(gift) }
    this.world.im.push(to.id, 'RebateGift', RebateGiftAwardBean.write(award))
  }

  /** Lets the receiver, who lives in the service, return a smaller gift after a while. */
  #thank({ from, to, gift }: Giving): void {
    const smaller = allGifts().filter(({ beans }) => beans <= Math.max(5, gift.beans / 2))
    const thanks = { from: to, to: from, gift: this.#random.pick(smaller), count: 1 }
    const timer = setTimeout(() => this.giveAsResident(thanks), THANKS_MS)
    this.#timers.add(timer.unref())
  }

  /** Shows a gift to both parties of the call: who has sent what, how often in a row, and its effect. */
  #showInCall({ from, to, gift, count }: Giving): void {
    const event = SendGiftEvent.make({
      ...{ giftId: gift.chatGiftId, giftName: gift.giftName ?? '', giftPic: gift.pic, count },
      ...{ userId: from.id, nickname: from.nickname, headPic: from.headPic },
      headFrame: headFrameOf(from),
      ...{ toUserId: to.id, toNickname: to.nickname, toHeadPic: to.headPic },
      ...{ totalBeans: gift.beans * count, level: levelOf(gift.beans * count), time: this.world.now() },
      times: this.#countUp(`${from.id} ${to.id} ${gift.chatGiftId}`),
    })
    for (const { id } of [from, to]) {
      this.world.im.push(id, 'SendGiftStream', SendGiftEvent.write(event))
      this.world.im.push(id, 'ANIMATION', { webUrl: gift.specialParams.webpUrl })
    }
  }

  #countUp(combo: string): number {
    const now = this.world.now()
    const last = this.#combos.get(combo)
    const times = last && now - last.at < COMBO_MS ? last.times + 1 : 1
    this.#combos.set(combo, { times, at: now })
    return times
  }
}

export const giftTrade = perWorld((world) => new GiftTrade(world))

/** The banner for a gift of this price, from 1, the plainest, to 5. */
const levelOf = (coins: number) => [10, 100, 500, 2000].filter((limit) => coins >= limit).length + 1

function giftIdIn(content: ImContent): number {
  if (content.kind !== 'custom' || content.fields.type !== 'Gift') return 0
  const { form } = parseJsonMap(String(content.fields.context)) ?? {}
  return isJsonMap(form) ? parseInt(form.chatGiftId) : 0
}
