import { flag, int, list, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

/** A past call, as the list of calls shows it. */
export const SingleCallRecord = record('SingleCallRecord', {
  /** How the call ended, in words. */
  callLogType: text.strict(),
  /** "Video" for a video call. */
  callType: text.strict(),
  createTime: int.strict(),
  /** In seconds. */
  duration: int.strict(),
  friendHeadPic: text.strict(),
  headFrame: text.strict(),
  friendId: int.strict(),
  friendName: brief(text.strict()),
  hasCaller: flag(),
  intimateLevel: int.strict(),
})
export type SingleCallRecord = RecordOf<typeof SingleCallRecord>

export const CallRecordListInfo = record('CallRecordListInfo', {
  list: list.strict(SingleCallRecord),
  hasMore: flag(),
  offset: int.strict(),
})
export type CallRecordListInfo = RecordOf<typeof CallRecordListInfo>
