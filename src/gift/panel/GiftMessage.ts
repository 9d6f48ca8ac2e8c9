import { serviceNow } from '~/core/serviceClock'
import { unsentMark } from '~/im/localExtra'
import { ChatGiftBean } from '~/im/messageTypes/giftMessage'
import { ChatBusinessInfo, type ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { contentToSend, ImMessageSender } from '~/im/send/ImMessageSender'
import { userCache } from '~/im/UserCacheManager'
import type { ImMessage } from '~/platform/im'
import { changedMessage } from '~/platform/imMessages'
import type { LiveGiftDto } from '../models/GiftInfoBeans'
import type { SendGiftResult } from '../models/SendGiftResult'

/** The message that will bring a gift: it is there before the gift is paid for, so that nothing is missing then. */
export class GiftMessage {
  private constructor(
    private readonly sender: ImMessageSender,
    private readonly message: ImMessage,
  ) {}

  /** Null while messaging is not open. */
  static async create(peerId: string): Promise<GiftMessage | null> {
    const sender = new ImMessageSender(peerId, await userCache().fetchChatUserInfo(peerId))
    const message = sender.create('Gift', ChatGiftBean.missing)
    return message && new GiftMessage(sender, message)
  }

  get uid(): string {
    return this.message.uid
  }

  /**
   * Sends the gift after it has been paid for. From the first moment on it is a stored message: one that did not go
   * out shows itself as failed, and is sent again without another payment.
   */
  async send(
    gift: LiveGiftDto,
    count: number,
    result: SendGiftResult,
    quoteInfo: ChatQuoteInfo | null,
  ): Promise<void> {
    const { presentCash, tipsInfo } = result
    const message = changedMessage(this.message, {
      content: contentToSend('Gift', sentGift(gift, count, result)),
      extra: this.sender.extra(ChatBusinessInfo.make({ presentCash, tipsInfo, quoteInfo })),
      sentTime: serviceNow(),
      localExtra: unsentMark('IM'),
    })
    await this.sender.insertAndSend(message)
  }
}

/** The gift as the chat shows it: what the service says of it goes over what the catalogue does. */
function sentGift(gift: LiveGiftDto, count: number, { giftInfo, consumeBeans }: SendGiftResult) {
  return ChatGiftBean.make({
    giftId: gift.chatGiftId,
    giftName: giftInfo.giftName || (gift.giftName ?? ''),
    giftPic: giftInfo.giftPic || gift.pic,
    count: giftInfo.count || count,
    price: consumeBeans,
    prodType: gift.prodType,
    specialParams: giftInfo.specialParams.webpUrl ? giftInfo.specialParams : gift.specialParams,
  })
}
