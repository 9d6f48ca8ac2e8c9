import { HomeUserCard } from '~/home/lists/HomeUserCard'
import { ChatUser } from '~/im/models/ChatUser'
import { PersonalInfo } from '~/profile/home/PersonalInfo'

// A person is the same in the records of each feature: user 8 is "用户8" everywhere.

const nameOf = (userId: number) => ({ userId, nickname: `用户${userId}`, headPic: `${userId}.jpg` })

/** A person in a home list. */
export const homeCard = (userId: number, fields: Partial<HomeUserCard> = {}): HomeUserCard => ({
  ...HomeUserCard.make(nameOf(userId)),
  ...fields,
})

/** A person in a chat. */
export const chatUser = (userId: number, fields: Partial<ChatUser> = {}): ChatUser =>
  ChatUser.make({ ...nameOf(userId), ...fields })

/** A person's home page. */
export const personalInfo = (userId: number, fields: Partial<PersonalInfo> = {}): PersonalInfo =>
  PersonalInfo.make({ ...nameOf(userId), ...fields })
