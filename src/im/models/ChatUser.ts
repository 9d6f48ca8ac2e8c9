import { readStoredHeadPic, readStoredNickname, readStoredSex } from '~/core/KeyValueStore'
import { flag, int, object, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { perUser } from '~/core/userScope'
import { myUserId } from '../userIds'

/** A chat bubble's style. */
export const MsgStyle = record('MsgStyle', {
  bg: text.strict(),
  textColor: text.strict(),
  atColor: text.strict(),
  /** The variant of the voice icon. */
  iconType: text.strict(),
  dynamicUrl: text.strict(),
})
export type MsgStyle = RecordOf<typeof MsgStyle>

/** A user as the chat shows them. */
export const ChatUser = record('ChatUser', {
  userId: int(),
  imUserId: text.strict(),
  nickname: brief(text()),
  headPic: text.strict(),
  headFrame: text.strict(),
  nickColor: text.strict(),
  age: int.strict(),
  sex: text(),
  city: brief(text.strict()),
  distance: text.strict(),
  /** The level of intimacy with the logged-in user. */
  intimateLevel: int.strict(),
  online: flag(),
  vip: flag(),
  onlineStatus: text.strict(),
  onlineStatusText: text(),
  presentCash: text.strict(),
  receivedCash: text.strict(),
  expiredText: text.strict(),
  freeChatUp: flag(),
  headRealPeople: flag(),
  completeBaseInfo: flag(),
  msgStyle: object.strict(MsgStyle),
  area: brief(text()),
  marriageStatus: text(),
  professionName: text(),
  point: text.strict(),
  userType: text.strict(),
  cpIcon: text.strict(),
})
export type ChatUser = RecordOf<typeof ChatUser>

/** The two users of a message. */
export const TotalUserInfo = record('TotalUserInfo', {
  sender: object.filled(ChatUser),
  receiver: object.filled(ChatUser),
})
export type TotalUserInfo = RecordOf<typeof TotalUserInfo>

/** Joins old and new details of a user. New ones win, but six fields keep the old value when the new one is empty. */
export function mergeChatUser(cached: ChatUser, incoming: ChatUser): ChatUser {
  return {
    ...incoming,
    intimateLevel: incoming.intimateLevel || cached.intimateLevel,
    age: incoming.age || cached.age,
    sex: incoming.sex || cached.sex,
    nickColor: incoming.nickColor || cached.nickColor,
    headFrame: incoming.headFrame || cached.headFrame,
    userType: incoming.userType || cached.userType,
  }
}

/** The bubble that the logged-in user has in the chat with each person: close friends have bubbles of their own. */
export const myBubbles = perUser(() => new Map<string, MsgStyle | null>())

/** The logged-in user in the form that messages contain. */
export function getMyUser(): ChatUser {
  return ChatUser.make({
    userId: myUserId() ?? 0,
    nickname: readStoredNickname() ?? '',
    headPic: readStoredHeadPic() ?? '',
    sex: readStoredSex() ?? '',
  })
}
