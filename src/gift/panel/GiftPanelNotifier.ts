import { buildSettings } from '~/core/buildSettings'
import { parseDecimal } from '~/core/json'
import { Notifier } from '~/core/Notifier'
import { isAbort, latest, unawaited } from '~/core/signals'
import { perUserAndKey } from '~/core/userScope'
import { NOT_CONNECTED } from '~/im/connection/IMManager'
import { type ChatQuoteInfo, quoteKeysOf } from '~/im/models/ChatBusinessInfo'
import { myUserId } from '~/im/userIds'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { say } from '~/ui/feedback/say'
import { layers } from '~/ui/layers'
import { giftApi } from '../giftApi'
import type { LiveGiftDto } from '../models/GiftInfoBeans'
import { SendChatGiftForm, type SendGiftResult } from '../models/SendGiftResult'
import { GiftMessage } from './GiftMessage'
import { GiftRefusal, refusalOf } from './GiftRefusal'
import { payForGift } from './payForGift'

/** A tap that follows the last one within this time was not meant to buy another gift. */
const PAUSE_MS = 200

interface GiftPanelState {
  readonly gifts: readonly LiveGiftDto[]
  /** The coins that the user has; null until the service has told them. */
  readonly beans: number | null
  readonly isLoading: boolean
  /** Why the last load of the gifts has failed; null unless it has. */
  readonly error: unknown
  readonly isSending: boolean
}

interface SendOptions {
  readonly sourceType?: 'Chat' | 'RebateGift'
  /** The post that the gift answers. */
  readonly quote?: ChatQuoteInfo | null
}

/** The gifts that can be sent to one person, and their sending. */
export class GiftPanelNotifier extends Notifier<GiftPanelState> {
  readonly #peerId: string
  readonly #signal: AbortSignal
  readonly #loads
  #sending = 0
  #tappedAt = Number.NEGATIVE_INFINITY
  /** How many gifts were paid for. A list that was asked for before the last payment brings an old balance. */
  #paid = 0

  constructor(peerId: string, signal: AbortSignal) {
    super({ gifts: [], beans: null, isLoading: false, error: null, isSending: false })
    this.#peerId = peerId
    this.#signal = signal
    this.#loads = latest(signal)
  }

  /** Loads the gifts and the balance; the old ones stay until then. */
  async loadGifts(): Promise<void> {
    const signal = this.#loads.next()
    const paid = this.#paid
    this.patch({ isLoading: true, error: null })
    try {
      const { giftGroupList, beans } = await giftApi.giftsInfo({}, { signal })
      signal.throwIfAborted()
      const gifts = giftGroupList.flatMap(({ giftList }) => giftList)
      log(`礼物列表加载完成, 数量: ${gifts.length}`)
      if (gifts[0]) log(`第一个礼物: ${gifts[0].giftName ?? ''}, icon: ${gifts[0].pic}`)
      this.patch({ gifts, isLoading: false, ...(paid === this.#paid && { beans }) })
    } catch (error) {
      if (signal.aborted) return
      log.error('加载礼物列表失败: ', error)
      this.patch({ isLoading: false, error })
    }
  }

  /**
   * Pays for a gift and sends it. Gives null for a tap that came too soon after the last one. Throws a `GiftRefusal`
   * when the gift was not paid for, or when nobody knows.
   */
  async sendGift(
    gift: LiveGiftDto,
    count: number,
    { sourceType = 'Chat', quote = null }: SendOptions = {},
  ): Promise<SendGiftResult | null> {
    const friendId = parseDecimal(this.#peerId) ?? 0
    if (friendId < 1 || gift.chatGiftId < 1) throw new GiftRefusal('礼物信息异常')
    if (friendId === myUserId()) throw new GiftRefusal('不能给自己发消息')
    if (this.#isTooSoon()) {
      log('发送过于频繁，静默忽略')
      return null
    }

    const { here } = layers
    const { chatGiftId, prodType } = gift
    const form = { friendId, chatGiftId, count, prodType, sourceType, ...quoteKeysOf(quote) }
    this.patch({ isSending: ++this.#sending > 0 })
    try {
      const message = await GiftMessage.create(this.#peerId, { gift, count, quote })
      if (!message) throw new GiftRefusal(NOT_CONNECTED)
      const result = await this.#pay(SendChatGiftForm.make(form), message)
      unawaited(message.send(result), (error) => log.error('发送礼物消息失败: ', error))
      say('已送出')
      return result
    } catch (error) {
      if (isAbort(error)) throw error
      log.error('赠送礼物失败: ', error)
      throw refusalOf(error, here)
    } finally {
      this.patch({ isSending: --this.#sending > 0 })
    }
  }

  async #pay(form: SendChatGiftForm, message: GiftMessage): Promise<SendGiftResult> {
    let result: SendGiftResult
    try {
      result = await this.#payOrAskAgain(form, message.uid)
    } catch (error) {
      if (error instanceof TransportError) await message.showAsUnpaid()
      else if (!isAbort(error)) await message.drop()
      throw error
    }
    this.#paid++
    const { beans } = result
    if (beans === null) void this.loadGifts()
    else this.patch({ beans })
    return result
  }

  async #payOrAskAgain(form: SendChatGiftForm, localMsgId: string): Promise<SendGiftResult> {
    const options = { signal: this.#signal }
    try {
      return await payForGift(form, localMsgId, options)
    } catch (error) {
      if (!(error instanceof TransportError)) throw error
      await this.loadGifts()
      if (this.state.error !== null || !buildSettings.chargesOnce) throw error
      // The line works again. The coins may have been taken although the answer was lost, so the service is asked
      // again: for one id it takes them once.
      return payForGift(form, localMsgId, options)
    }
  }

  #isTooSoon(): boolean {
    const now = performance.now()
    if (now - this.#tappedAt < PAUSE_MS) return true
    this.#tappedAt = now
    return false
  }
}

/** The gift panel for a person; the same wherever it is opened. */
export const giftPanelNotifierFor = perUserAndKey(
  (peerId: string, signal) => new GiftPanelNotifier(peerId, signal),
)
