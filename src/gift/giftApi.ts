import { json } from '~/core/record'
import { post } from '~/net/endpoint'
import { GiftInfoBeans, LiveGiftDto } from './models/GiftInfoBeans'

type Gift = { chatGiftId: number; count: number; localMsgId: string }

export const giftApi = {
  giftsInfo: post('social/friend/chat/giftsInfo', GiftInfoBeans),
  gift: post('social/friend/chat/gift', LiveGiftDto).takes<{ giftId: number }>(),

  /**
   * Takes the coins for a gift, as does `sendToRobot`. `localMsgId` is the id of the message that brings the gift: for
   * a repeated id, after a lost answer, the service takes no coins again. The answer is a `SendGiftResult`, which the
   * caller reads: a failure to read it can't undo the payment.
   */
  sendToFriend: post('social/friend/chat/sendGift', json()).takes<Gift & { friendId: number }>(),
  sendToRobot: post('social/ai/robot/chat/sendGift', json()).takes<Gift & { robotId: number }>(),
}
