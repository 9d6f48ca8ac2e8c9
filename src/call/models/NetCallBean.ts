import { flag, int, jsonBool, list, object, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

export const VideoMaskInfo = record('VideoMaskInfo', {
  content: text.strict(),
  maskUserId: int(),
  /** "T" while the picture of `maskUserId` is covered. */
  show: text.strict(),
  title: text.strict(),
})
export type VideoMaskInfo = RecordOf<typeof VideoMaskInfo>

/** A party of a call. */
export const CallUser = record('CallUser', {
  userId: int(),
  imUserId: text.strict(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
  backPic: text.strict(),
  sex: text(),
  age: int.strict(),
  realUser: flag.orNull(),
  maskInfo: object.strict(VideoMaskInfo),
})
export type CallUser = RecordOf<typeof CallUser>

const CallAdInfo = record('CallAdInfo', {
  resUrl: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})

/** A call as the service describes it to one of its parties. */
export const NetCallBean = record('NetCallBean', {
  callId: int(),
  callerInfo: object.strict(CallUser),
  receiverInfo: object.strict(CallUser),
  /** The channel in which the two parties meet; the token lets this party in. */
  channelId: text.strict(),
  optionalUid: int.strict(-1),
  token: text.strict(),
  /** The price in coins a minute. */
  beans: int.strict(),
  unconfirmed: jsonBool.plain(),
  /** "True" when the caller has already given up. */
  canceled: text.strict(),
  ticketCnt: int.strict(),
  /** "Video" or "Voice". */
  callType: text.strict(),
  realUser: flag(),
  maskInfo: object.strict(VideoMaskInfo),
  interval: int.strict(-1),
  cancelTime: int.strict(),
  discountName: text.strict(),
  /** In seconds. */
  freeTimeLength: int.strict(),
  freeText: text.strict(),
  tipsTitle: text.strict(),
  tipsContent: text.strict(),
  tipsLeftTime: int.strict(),
  adList: list.strict(CallAdInfo),
})
export type NetCallBean = RecordOf<typeof NetCallBean>

/** The bill of a call that is over. */
export const NetCallResultBean = record('NetCallResultBean', {
  callId: int(),
  billUserId: int(),
  /** In seconds. */
  duration: int(),
  totalBeans: int(),
  /** The income of the other party, in yuan. */
  presentCash: text.strict(),
  currentMillis: int(),
  discountName: text.strict(),
})
export type NetCallResultBean = RecordOf<typeof NetCallResultBean>
