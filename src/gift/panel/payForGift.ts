import type { Json } from '~/core/json'
import { moments } from '~/core/moments'
import { isAiRobotUserId } from '~/im/userIds'
import type { CallOptions } from '~/net/endpoint'
import { log } from '~/platform/log'
import { giftApi } from '../giftApi'
import { type SendChatGiftForm, SendGiftResult } from '../models/SendGiftResult'

/**
 * Takes the coins for a gift, once for each `localMsgId`. An answer that cannot be read is an empty one: the coins are gone
 * all the same.
 */
export async function payForGift(
  { friendId, ...gift }: SendChatGiftForm,
  localMsgId: string,
  options: CallOptions,
): Promise<SendGiftResult> {
  const answer = isAiRobotUserId(String(friendId))
    ? await giftApi.sendToRobot({ robotId: friendId, ...gift, localMsgId }, options)
    : await giftApi.sendToFriend({ friendId, ...gift, localMsgId }, options)
  void moments.coinsTaken.run()
  return readResult(answer)
}

function readResult(answer: Json): SendGiftResult {
  try {
    return SendGiftResult.read(answer)
  } catch (error) {
    log.error('礼物结果无法读取: ', error)
    return SendGiftResult.missing
  }
}
