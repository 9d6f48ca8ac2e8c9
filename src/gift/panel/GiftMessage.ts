import { serviceNow } from '~/core/serviceClock'
import { changeMessage } from '~/im/changeMessage'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { unsentMark } from '~/im/localExtra'
import { ChatGiftBean } from '~/im/messageTypes/giftMessage'
import { ChatBusinessInfo, type ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { userCache } from '~/im/UserCacheManager'
import { IM_OK, type ImMessage } from '~/platform/im'
import { withChange } from '~/platform/imMessages'
import type { LiveGiftDto } from '../models/GiftInfoBeans'
import type { SendGiftResult } from '../models/SendGiftResult'
import { findUnpaidGift, giftsInPayment } from './giftsInPayment'
import { paidGift } from './paidGift'

/** What the user gives: a gift, how many pieces, and the post that the gift answers. */
export interface Giving {
  readonly gift: LiveGiftDto
  readonly count: number
  readonly quote: ChatQuoteInfo | null
}

/**
 * The message that brings a gift. The device's store has it before the gift is paid for, so that neither a lost answer
 * nor the end of the app can part the two.
 */
export class GiftMessage {
  private constructor(
    private readonly sender: ImMessageSender,
    private readonly message: ImMessage,
    /** Whether the message stands in the chat already, as not sent: nobody knew whether an earlier try was paid for. */
    private isInChat: boolean,
  ) {}

  /**
   * Makes the message of a gift. Where the chat has the same gift, of which nobody knows whether it was paid for, takes
   * up that message. Gives null while messaging is not open.
   */
  static async create(peerId: string, giving: Giving): Promise<GiftMessage | null> {
    const sender = new ImMessageSender(peerId, await userCache().fetchChatUserInfo(peerId))
    const unpaid = await findUnpaidGift(peerId, giving.gift.chatGiftId, giving.count)
    const business = ChatBusinessInfo.make({ quoteInfo: giving.quote })
    if (unpaid) return new GiftMessage(sender, { ...unpaid, extra: sender.extra(business) }, true)
    const created = sender.create('Gift', giftToSend(giving), business)
    if (!created) return null
    const message = withChange(created, { sentStatus: 'failed', localExtra: unsentMark('WEB') })
    await giftsInPayment.add({ id: message.uid, message })
    return new GiftMessage(sender, message, false)
  }

  get uid(): string {
    return this.message.uid
  }

  /** Forgets the message, without a trace in the chat: the gift was refused. */
  async drop(): Promise<void> {
    await giftsInPayment.remove(this.uid)
  }

  /** Shows the gift in the chat as not sent. A tap on it there, or sending the same gift again, pays for it once. */
  async showAsUnpaid(): Promise<void> {
    if (!this.isInChat) await this.sender.insert(this.message)
    this.isInChat = true
    await giftsInPayment.removeIfStored(this.uid)
  }

  /** Sends the gift, which is paid for. If the message does not go out, sending it again costs nothing. */
  async send(result: SendGiftResult): Promise<void> {
    const message = parseImMessage(this.message)
    const change = {
      ...paidGift(this.sender, message, result),
      sentStatus: 'sending',
      sentTime: serviceNow(),
    } as const
    if (this.isInChat) changeMessage(message, change)
    const code = await this.sender.insertAndSend(withChange(this.message, change))
    if (code === IM_OK) await giftsInPayment.remove(this.uid)
    else await giftsInPayment.removeIfStored(this.uid)
  }
}

/** The content of the message, as the catalogue describes the gift. */
function giftToSend({ gift, count }: Giving): ChatGiftBean {
  return ChatGiftBean.make({
    giftId: gift.chatGiftId,
    giftName: gift.giftName ?? '',
    giftPic: gift.pic,
    count,
    price: gift.beans * count,
    prodType: gift.prodType,
    specialParams: gift.specialParams,
  })
}
