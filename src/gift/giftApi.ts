import { json } from '~/core/record'
import { post } from '~/net/endpoint'
import { GiftInfoBeans, LiveGiftDto } from './models/GiftInfoBeans'

type Gift = { chatGiftId: number; count: number; localMsgId: string }

// Whoever sends a gift tells the user why it was refused.
const ownWords = { untoasted: true, silentCodes: [501] }

export const giftApi = {
  giftsInfo: post('social/friend/chat/giftsInfo', GiftInfoBeans, { untoasted: true }),
  gift: post('social/friend/chat/gift', LiveGiftDto, { untoasted: true }).takes<{ giftId: number }>(),

  /**
   * These take the coins. `localMsgId` is the id of the message that brings the gift: asked again about one, after a
   * lost answer, the service charges for it once. The answer is a `SendGiftResult`: reading it comes after the
   * payment, and can't undo it.
   */
  sendToFriend: post('social/friend/chat/sendGift', json(), ownWords).takes<Gift & { friendId: number }>(),
  sendToRobot: post('social/ai/robot/chat/sendGift', json(), ownWords).takes<Gift & { robotId: number }>(),
}
