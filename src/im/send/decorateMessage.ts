import { currentEdition } from '~/core/editions'
import { readStoredUserId } from '~/core/KeyValueStore'
import type { ImMessage } from '~/platform/im'
import type { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import type { ChatUser, TotalUserInfo } from '../models/ChatUser'
import { ExtraAttribute, RoomUserChatExtra, TargetUserObj } from '../models/RoomUserChatExtra'

/** The notification on the receiving device, and the page that a tap on it opens. */
export function pushFor({ conversationType, targetId }: ImMessage, me: ChatUser): ImMessage['push'] {
  const action =
    conversationType === 'private'
      ? { touchType: 'PrivateChat', touchValue: pushTargetId(targetId, me) }
      : conversationType === 'chatroom'
        ? { touchType: 'EnterFamily', touchValue: targetId }
        : null
  return action && { title: '', content: '', data: JSON.stringify(action) }
}

/** The user's own id in the form in which the peer's is written. */
function pushTargetId(targetId: string, me: ChatUser): string {
  const id = me.userId || readStoredUserId() || 0
  return targetId.includes('_') ? me.imUserId || `${currentEdition().keys.im}_${id}` : String(id)
}

/** The text that travels beside a message's content: both users, and the details that the service has added. */
export function userExtra(users: TotalUserInfo, business: ChatBusinessInfo | null): string {
  return JSON.stringify(RoomUserChatExtra.write(buildUserExtra(users, business)))
}

function buildUserExtra(
  { sender, receiver }: TotalUserInfo,
  business: ChatBusinessInfo | null,
): RoomUserChatExtra {
  // The sender's city is left out: users can hide from others where they are, and every receiver could read it here.
  const { userId, imUserId, nickname, nickColor, headPic, headFrame, sex, age } = sender
  return RoomUserChatExtra.make({
    ...{ userId, imUserId, nickname, nickColor, headPic, headFrame, sex, age },
    msgId: business?.msgId ?? '',
    targetUserObj: targetUserObjOf(receiver, business),
    extraAttribute:
      business &&
      ExtraAttribute.make({
        chatBubble: sender.msgStyle,
        simulate: business.simulate,
        quoteInfo: business.quoteInfo,
        systemChat: business.systemChat,
      }),
  })
}

function targetUserObjOf(receiver: ChatUser, business: ChatBusinessInfo | null): TargetUserObj {
  const { headPic, headFrame, nickname, nickColor, intimateLevel, sex, userId, imUserId } = receiver
  const { presentCash, receivedCash, freeChatUp, expiredText } = business ?? receiver
  return TargetUserObj.make({
    ...{ headPic, headFrame, nickname, nickColor, intimateLevel, sex, userId, imUserId },
    ...{ presentCash, receivedCash, freeChatUp, expiredText },
    tipsInfo: business?.tipsInfo ?? null,
  })
}
