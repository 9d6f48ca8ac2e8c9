import { flag, int, intOrNull, jsonBool, list, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

/** A close friend in the list. */
export const ContactUser = record('ContactUser', {
  userId: int.strict(),
  imUserId: text.strict(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
  headFrame: text.strict(),
  intimateLevel: int.strict(),
  /** The friend's intimacy value; `changeNum` is its last change. */
  num: int.strict(),
  changeNum: int.strict(),
  mySign: brief(text.strict()),
  follow: text.strict(),
  sex: text.strict('boy'),
  userType: text.strict(),
  age: int.strict(),
  onlineStatusText: text.strict(),
  onlineStatus: text.strict(),
  hasInvite: jsonBool.strict(),
})
export type ContactUser = RecordOf<typeof ContactUser>

export const ContactUserListInfo = record('ContactUserListInfo', {
  userDataTabType: text.strict(),
  linkList: list.strict(ContactUser),
  perfection: int.strict(),
  hasMore: flag(),
  offset: int.strict(),
  officialUserId: intOrNull(),
})
export type ContactUserListInfo = RecordOf<typeof ContactUserListInfo>
