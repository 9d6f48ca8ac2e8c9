import { flag, int, maybe, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

/** The user's settings for the chat with one friend. */
export const ChatSettingDetailInfo = record('ChatSettingDetailInfo', {
  blacklistSign: flag(),
  friendId: int.strict(),
  headPic: text.strict(),
  intimateLevel: int.strict(),
  meetStatus: text.strict(),
  nickname: brief(text.strict()),
  mySign: brief(text.strict()),
  remindSign: text.strict(),
  chargeRelationDesc: maybe(text.strict()),
})
export type ChatSettingDetailInfo = RecordOf<typeof ChatSettingDetailInfo>
