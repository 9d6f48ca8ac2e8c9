import { isJsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import type { ChatUser } from '../models/ChatUser'
import { TotalUserInfo } from '../models/ChatUser'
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
 * Names, pictures and ids inside a message are the sender's own claim. They count only while they agree
 * with the sender that the messaging service names; a forged set is none.
 */
export function isTrustedSender(claimed: ChatUser, message: ImMessage): boolean {
  const sender = parseSenderIdNum(message.senderUserId)
  return !sender || !claimed.userId || sender === claimed.userId
}
