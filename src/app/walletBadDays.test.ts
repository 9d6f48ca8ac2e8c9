// Imported first: puts stand-ins in place of modules that the others load.
import '~/chat/testChat'

import { expect, test } from 'vitest'
import type { ChatDetailNotifier } from '~/chat/state/ChatDetailNotifier'
import { logIn, openChat, settle, takeChatPhone, world } from '~/chat/testChat'
import { setAppForeground } from '~/core/appState'
import { moments } from '~/core/moments'
import { weChatService } from '~/core/sdk/WeChatService'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { giftPanelNotifierFor } from '~/gift/panel/GiftPanelNotifier'
import { start as startGifts } from '~/gift/start'
import { recommendListProvider } from '~/home/lists/homeLists'
import { payAndGreet } from '~/home/strikeUp/payAndGreet'
import { sendKeptGreetings } from '~/home/strikeUp/sendStrikeUpGreeting'
import { imManager } from '~/im/connection/IMManager'
import { ChatUser } from '~/im/models/ChatUser'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { seededRandom } from '~/platform/fake/faultSchedule'
import { ChannelError } from '~/platform/Platform'
import { userHomePages } from '~/profile/home/UserHomePageNotifier'
import { harmonyIap } from '~/wallet/pay/HarmonyIap'
import { CoinSeller } from '~/wallet/recharge/CoinSeller'
import { selectedTplOf } from '~/wallet/vip/VipCenterNotifier'
import { VipSeller } from '~/wallet/vip/VipSeller'
import { Refusal } from '../../service/call'
import type { FeatureParts, Handler } from '../../service/feature'
import { chat as chatService } from '../../service/features/chat/chat'
import { gifts as giftService } from '../../service/features/gifts/gifts'
import { home as homeService } from '../../service/features/home/home'
import { profile as profileService } from '../../service/features/profile/profile'
import { vip as vipService } from '../../service/features/vip/vip'
import { purchases, receiptOf } from '../../service/features/wallet/Purchases'
import { wallet as walletService } from '../../service/features/wallet/wallet'
import type { Person } from '../../service/people/Person'
import { World } from '../../service/world'

/** The number of days; `PAY_DAYS=50` lives through 10,000 journeys. */
const DAYS = Number(process.env.PAY_DAYS ?? 10)
const JOURNEYS_A_DAY = 200

const endpoints: NonNullable<FeatureParts['endpoints']> = {
  ...walletService.parts.endpoints,
  ...vipService.parts.endpoints,
  ...chatService.parts.endpoints,
  ...homeService.parts.endpoints,
  ...profileService.parts.endpoints,
  ...giftService.parts.endpoints,
}
const paths = {
  info: 'user/pay/recharge/info',
  v2: 'user/pay/recharge/vip/v2',
  order: 'user/pay/recharge/order',
  cyclePay: 'user/pay/recharge/vip/cyclePay',
  orderWithHarmony: 'user/pay/recharge/orderWithHarmony',
  harmony: 'user/pay/notify/harmony',
  recommend: 'social/friend/home/recommend',
  homePage: 'user/acct/info/homePage',
  chatUp: 'social/friend/chat/chatUp',
  sendMsg: 'social/friend/chat/sendMsg',
  sendGift: 'social/friend/chat/sendGift',
  giftsInfo: 'social/friend/chat/giftsInfo',
}

/**
 * A user who buys, greets, gives and writes on a bad day: requests and answers are lost, late and doubled, and the app ends
 * at any moment. The service is the real one, without the way to it.
 */
class Day {
  readonly place = new World()
  readonly me: Person
  readonly #random
  /** The ids with which each text was sent for its check. */
  readonly ids = new Map<string, Set<string>>()
  /** How often each paid order has been delivered. */
  readonly deliveries = new Map<string, number>()
  /** The words that the app has shown to the user. */
  words: string[] = []
  isBad = true
  #run = new AbortController()
  /** The number of messages of which the service's side of the payments knows. */
  #heard = 0
  /** The purchases that HarmonyOS's shop has sold and the app has not finished. */
  #unfinished: { purchaseToken: string }[] = []

  constructor(
    seed: number,
    readonly isHarmony: boolean,
  ) {
    this.#random = seededRandom(seed)
    this.me = this.place.personByPhone('13800000002') ?? expect.fail()
    const shop = purchases(this.place)
    const order = shop.order.bind(shop)
    shop.order = ({ deliver, ...offer }) => {
      const orderNo = order({
        ...offer,
        deliver: () => {
          this.deliveries.set(orderNo, (this.deliveries.get(orderNo) ?? 0) + 1)
          deliver()
        },
      })
      return orderNo
    }
  }

  chance = (share: number) => this.#random() < share
  pick = <T>(things: readonly T[]): T => things[Math.floor(this.#random() * things.length)] as T
  pause = (longest: number) => settle(this.#random() * longest)

  async begin(): Promise<void> {
    await takeChatPhone({ users: { [`t${this.me.id}`]: String(this.me.id) } })
    world.platform.name = this.isHarmony ? 'ohos' : 'android'
    for (const [name, path] of Object.entries(paths)) {
      world.answers.set(name, (body) => this.#ask(path, body as Record<string, string>))
    }
    world.toast.mockImplementation((text: string) => this.words.push(text))
    this.#openPaymentApps()
    await this.restart()
  }

  /** Ends the app, whatever it was doing, and starts it again. */
  async restart(): Promise<void> {
    this.#run.abort()
    this.#run = new AbortController()
    world.engine.restart()
    Object.assign(imManager, { engine: null })
    setAppForeground(true)
    await logIn(this.me.id)
    startGifts({ signal: userScope.signal })
    moments.messagingConnected.add(sendKeptGreetings, { signal: userScope.signal })
    if (this.isHarmony) void harmonyIap.compensateAll()
  }

  get run(): AbortSignal {
    return this.#run.signal
  }

  /** Waits as the network does. The wait never ends for an app that has ended meanwhile. */
  async #wait(longest: number): Promise<void> {
    const { run } = this
    await sleep(this.#random() * longest)
    if (run.aborted) throw new DOMException('The app has ended', 'AbortError')
  }

  async #ask(path: string, body: Record<string, string>): Promise<unknown> {
    if (this.isBad) await this.#wait(800)
    if (this.isBad && this.chance(0.08)) throw new TransportError('connectionError')
    const { place, me } = this
    for (const { targetId, content } of world.engine.sent.slice(this.#heard)) {
      place.tell('messageSent', { from: me.id, to: Number(targetId), content })
      this.#heard++
    }
    const { content = '', localMsgId = '' } = body
    if (content && localMsgId) this.ids.set(content, (this.ids.get(content) ?? new Set()).add(localMsgId))
    const call = { path, body, files: new Map(), common: new Map(), world: place, origin: 'http://a/', me }
    try {
      const session = { id: '', userId: me.id, imToken: '' }
      const answer = await (endpoints[path] as Handler)({ ...call, session })
      if (this.isBad) await this.#wait(800)
      if (this.isBad && this.chance(0.08)) throw new TransportError('connectionError')
      return answer ?? null
    } catch (error) {
      if (error instanceof Refusal) throw new ApiError(error.code, error.message, error.errorData)
      throw error
    }
  }

  /** Plays the user in a payment app: leaves this app, pays or doesn't, and comes back. */
  async #pay(orderNo: string): Promise<boolean> {
    const { run } = this
    setAppForeground(false)
    await sleep(this.#random() * 5000)
    const order = purchases(this.place).find(orderNo) ?? expect.fail()
    const isPaid = this.chance(0.7)
    if (isPaid) this.deliveries.set(orderNo, this.deliveries.get(orderNo) ?? 0)
    if (isPaid) purchases(this.place).payElsewhere(order)
    if (isPaid && this.chance(0.2)) purchases(this.place).payElsewhere(order)
    if (!run.aborted) setAppForeground(true)
    return isPaid
  }

  #openPaymentApps(): void {
    const { channels } = world.platform
    const answers = (channel: string, methods: Record<string, (args: any) => unknown>) => {
      for (const [name, answer] of Object.entries(methods)) channels.answer(channel, name, answer)
    }
    answers('wechat_sdk', {
      pay: ({ prepayId }) => {
        const { run } = this
        void this.#pay(prepayId).then(async (isPaid) => {
          const answer = { type: 5, errCode: isPaid ? 0 : this.pick([-1, -2]) }
          await sleep(this.#random() * 400)
          const times = this.pick([0, 1, 1, 1, 2])
          for (let time = 0; time < times && !run.aborted; time++) weChatService.publish(answer)
        })
        if (this.chance(0.1)) throw new ChannelError('timeout', 'The phone does not answer')
        return true
      },
    })
    answers('alipay_sdk', {
      pay: async ({ order }) => {
        const isPaid = await this.#pay(new URLSearchParams(order).get('out_trade_no') ?? '')
        await this.#wait(8000)
        if (this.chance(0.1)) throw new ChannelError('timeout', 'The phone does not answer')
        if (this.chance(0.1)) return new Promise(() => {})
        return {
          resultStatus: isPaid ? this.pick(['9000', '9000', '8000', '6004']) : this.pick(['6001', '4000']),
        }
      },
    })
    answers('native_alipay_cycle', {
      isAlipayInstalled: () => true,
      startCycleSign: ({ signParams }) => {
        void this.#pay(new URLSearchParams(signParams).get('out_trade_no') ?? '')
        if (this.chance(0.1)) throw new ChannelError('timeout', 'The phone does not answer')
      },
    })
    answers('native_iap', {
      queryEnvironmentStatus: () => null,
      queryUnfinishedPurchases: () => [...this.#unfinished],
      finishPurchase: async ({ purchaseToken }) => {
        if (this.isBad && this.chance(0.1)) throw new ChannelError('system_error', '')
        this.#unfinished = this.#unfinished.filter((one) => one.purchaseToken !== purchaseToken)
      },
      createPurchase: async ({ orderNo }) => {
        if (this.#unfinished.length > 0) throw new ChannelError('product_owned', '')
        if (!(await this.#pay(orderNo)))
          throw new ChannelError(this.pick(['cancelled', 'failed']), '支付失败')
        const jwsPurchaseOrder = receiptOf({ orderNo })
        const purchase = {
          jwsPurchaseOrder,
          productType: 0,
          purchaseToken: orderNo,
          purchaseOrderId: orderNo,
        }
        this.#unfinished.push(purchase)
        await this.#wait(800)
        if (this.chance(0.1)) throw new ChannelError('system_error', '')
        if (this.chance(0.1)) return new Promise(() => {})
        return purchase
      },
    })
  }

  openSeller(): CoinSeller {
    const choose = async () => this.pick(['WXPayApp', 'AlipayApp'] as const)
    const shop = { query: { kind: 'normal' }, rechargeEntry: 'My', paidText: '充值成功', choose } as const
    return new CoinSeller(shop, this.run)
  }
}

async function buyCoins(day: Day): Promise<void> {
  const seller = day.openSeller()
  await Promise.all([seller.coins.load(), settle(2000)])
  const tpl = seller.coins.state.info?.tplList[0]
  if (tpl) await buy(day, () => seller.buy(tpl))
}

async function subscribe(day: Day): Promise<void> {
  const shop = { key: { targetIndex: '', type: '' }, isSheet: true, showsWays: !day.isHarmony }
  const seller = new VipSeller(shop, day.run)
  const { vip } = seller
  await Promise.all([vip.load(), settle(2000)])
  if (!vip.state.info) return
  vip.choose(day.pick(vip.state.info.tplList))
  seller.agreementAccepted.set(true)
  seller.chosenWay.set(selectedTplOf(vip.state)?.cyclePay ? 'AlipayApp' : day.pick(['WXPayApp', 'AlipayApp']))
  await buy(day, () => seller.buy())
}

/** Gives the person in the chat the cheapest gift, and may end the app on the way. */
async function give(day: Day, peerId: string): Promise<void> {
  const panel = giftPanelNotifierFor(peerId)
  await Promise.all([panel.loadGifts(), settle(2000)])
  const [gift] = panel.state.gifts
  if (!gift) return
  panel.sendGift(gift, 1).catch(() => {})
  if (!day.chance(0.3)) return
  await day.pause(1500)
  await day.restart()
}

/** The user's gifts in the chat, paid or not, with their state. */
const giftsIn = (chat: ChatDetailNotifier) =>
  chat.state.messages.filter(({ type, sdkMessage }) => type === 'Gift' && sdkMessage.direction === 'send')

/** Taps twice, as an impatient user does, and may end the app on the way. */
async function buy(day: Day, tap: () => Promise<void>): Promise<void> {
  const before = day.deliveries.size
  day.words = []
  for (let time = 0; time < 2; time++) void tap()
  if (day.chance(0.25)) {
    await day.pause(8000)
    await day.restart()
  }
  await settle(30_000)
  const paid = day.deliveries.size - before
  expect(paid).toBeLessThanOrEqual(1)
  if (paid) expect(day.words.filter((text) => /失败|取消|^[a-z ]+$/i.test(text))).toEqual([])
}

test.each(Array.from({ length: DAYS }, (_, i) => i + 1))(
  'nothing is paid, credited or charged twice, and nothing paid is lost, on bad day %i',
  async (seed) => {
    const day = new Day(seed, seed % 3 === 0)
    await day.begin()
    day.place.ledger.pay(day.me.id, day.place.ledger.coinsOf(day.me.id), '花光')
    const women = [...day.place.people.values()].filter(
      ({ sex, kind, phone }) => sex === 'Female' && kind === 'human' && !phone,
    )
    const her = String(women[0]?.id)
    let chat = await openChat(her)
    for (let journey = 0; journey < JOURNEYS_A_DAY; journey++) {
      const { run } = day
      const step = day.pick([
        'buy',
        'subscribe',
        'give',
        'greet',
        'greet',
        'write',
        'write',
        'write',
        'restart',
      ])
      if (step === 'buy') await buyCoins(day)
      else if (step === 'subscribe') await subscribe(day)
      else if (step === 'give') await give(day, her)
      else if (step === 'greet') {
        const receiver = ChatUser.make({ userId: day.pick(women).id })
        for (let tap = 0; tap < 2; tap++) void payAndGreet(receiver).catch(() => {})
      } else if (step === 'write') {
        const failed = chat.state.messages.filter(({ sdkMessage }) => sdkMessage.sentStatus === 'failed')
        if (failed.length > 0 && day.chance(0.5)) chat.resendMessage(day.pick(failed))
        else chat.sendChatText(`话${journey}`)
      } else await day.restart()
      if (day.run !== run) chat = await openChat(her)
      await day.pause(3000)
    }
    await settle(60_000)
    day.isBad = false
    await day.restart()
    await settle(60_000)

    chat = await openChat(her)
    while (chat.state.hasMore) await Promise.all([chat.loadHistoryMessages(), settle()])
    const unsent = giftsIn(chat).filter(({ sdkMessage }) => sdkMessage.sentStatus === 'failed')
    for (const gift of unsent) chat.resendMessage(gift)
    await settle(60_000)

    const { ledger } = day.place
    const lines = ledger.linesOf(day.me.id)
    const greeted = lines.filter(({ title }) => title === '搭讪').map(({ friendId }) => friendId)
    if (seed % 2) await Promise.all([...greeted.map((id) => userHomePages().load(id)), settle(2000)])
    else {
      const people = recommendListProvider()
      await Promise.all([people.load('initial'), settle(2000)])
      while (people.state.hasMore) await Promise.all([people.loadMore(), settle(2000)])
    }
    await settle(60_000)
    // Each message keeps one id, however often it is sent: by this the service charges only once.
    expect([...day.ids].filter(([, ids]) => ids.size > 1)).toEqual([])
    expect(greeted).toEqual([...new Set(greeted)])
    // Each greeting that was paid for has arrived once; to one woman the user has also written himself.
    const others = greeted.filter((id) => String(id) !== her)
    const heard = others.map(
      (id) => world.engine.sent.filter(({ targetId }) => targetId === String(id)).length,
    )
    expect(heard).toEqual(others.map(() => 1))
    // Each gift that was paid for has arrived, and each gift that has arrived was paid for once.
    const given = lines.filter(({ title }) => title.startsWith('送出'))
    const arrived = giftsIn(chat).filter(({ sdkMessage }) => sdkMessage.sentStatus === 'sent')
    expect(arrived).toHaveLength(given.length)
    // Each payment has been credited once.
    expect([...day.deliveries].filter(([, times]) => times !== 1)).toEqual([])
    expect(day.deliveries.size).toBeGreaterThan(10)
    const seller = day.openSeller()
    await seller.coins.load()
    expect(seller.coins.state.info?.beans).toBe(ledger.coinsOf(day.me.id))
    expect(ledger.coinsOf(day.me.id)).toBeGreaterThanOrEqual(0)
  },
)
