import { isJsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { ChatUser, TotalUserInfo } from '../models/ChatUser'
import { chatUserFromRoomExtra, chatUserFromTarget, RoomUserChatExtra } from '../models/RoomUserChatExtra'
import { parseSenderIdNum } from '../userIds'
import { readOthersJson } from './othersJson'

export function roomExtraOfText(extra: string): RoomUserChatExtra | null {
  const json = readOthersJson(extra)
  return isJsonMap(json) ? RoomUserChatExtra.read(json) : null
}

export function usersOfRoomExtra(extra: RoomUserChatExtra): TotalUserInfo {
  return TotalUserInfo.make({
    sender: chatUserFromRoomExtra(extra),
    ...(extra.targetUserObj && { receiver: chatUserFromTarget(extra.targetUserObj) }),
  })
}

/**
 * The sender and receiver as the message itself describes them. Anybody can write anything there, so these names and
 * pictures only stand in until the service has described the person. They come without any marks, and count only when
 * the number is that of the sender whom the messaging service names.
 */
export function cardsOf({ sender, receiver }: TotalUserInfo, { senderUserId }: ImMessage): TotalUserInfo {
  const sentBy = parseSenderIdNum(senderUserId)
  if (sentBy && sender.userId && sentBy !== sender.userId) return TotalUserInfo.missing
  return { sender: cardOf(sender), receiver: cardOf(receiver) }
}

const cardOf = ({ userId, imUserId, nickname, headPic, sex }: ChatUser): ChatUser =>
  ChatUser.make({ userId, imUserId, nickname, headPic, sex })
