import { flag, int, list, mapOf, object, type RecordOf, record, text } from '~/core/record'
import { ChatUser } from '~/im/models/ChatUser'
import { SingleAnniversary, SingleCpTask } from '../cp/CpGuideInfo'

// The records of the space that two close friends share.

export const CpInfoBean = record('CpInfoBean', {
  friendInfo: object.filled(ChatUser),
  myInfo: object.filled(ChatUser),
  intimateNum: int.strict(),
  /** The number of days since the two got their space. */
  meetDays: int.strict(),
  nextIntimateNum: int.strict(),
  /** "Open" when the two can clock in. */
  status: text.strict(),
  ruleUrl: text.strict(),
})
export type CpInfoBean = RecordOf<typeof CpInfoBean>

/** A reward that the two get once they are close enough. */
export const SingleCpTaskAward = record('SingleCpTaskAward', {
  /** The text of the reward; "[爱心]" stands for the picture of a heart. */
  awardContent: text.strict(),
  awardPic: text.strict(),
  sweetValue: int.strict(),
  needSweetValue: int.strict(),
})
export type SingleCpTaskAward = RecordOf<typeof SingleCpTaskAward>

export const CpTaskBean = record('CpTaskBean', {
  awardList: list.strict(SingleCpTaskAward),
  taskList: list.strict(SingleCpTask),
})
export type CpTaskBean = RecordOf<typeof CpTaskBean>

/** Something that has happened between the two, as a text of the service. */
export const CpMoments = record('CpMoments', {
  createTime: text.strict(),
  momentId: int.strict(),
  textParams: mapOf(text()),
  textStyles: text.strict(),
  textTpl: text.strict(),
})
export type CpMoments = RecordOf<typeof CpMoments>

export const CpMomentsResponse = record('CpMomentsResponse', {
  list: list.strict(CpMoments),
  hasMore: flag(),
})

export const AnniversaryBean = record('AnniversaryBean', { dayList: list.strict(SingleAnniversary) })
export type AnniversaryBean = RecordOf<typeof AnniversaryBean>

/** Whether the woman and the man of the pair have clocked in on a day; "True" for a yes. */
export const SingleClock = record('SingleClock', {
  day: int.strict(),
  femaleClocked: text.strict(),
  maleClocked: text.strict(),
})
export type SingleClock = RecordOf<typeof SingleClock>

export const ClockInfoBean = record('ClockInfoBean', {
  clockList: list.strict(SingleClock),
  /** The month of `clockList`, such as "2026-3". */
  clockMonth: text.strict(),
  /** The months of the calendar, the newest first. */
  monthList: list.strict(text.strict()),
  /** For how many days in a row the two have clocked in. */
  clockDays: int.strict(),
})
export type ClockInfoBean = RecordOf<typeof ClockInfoBean>
