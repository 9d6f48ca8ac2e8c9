import { int, list, object, type RecordOf, record, text } from '~/core/record'
import { post } from '~/net/endpoint'

/** A task for two close friends to do together. */
export const SingleCpTask = record('SingleCpTask', {
  taskCode: text.strict(),
  taskName: text.strict(),
  taskDesc: text.strict(),
  nowCount: int.strict(),
  totalCount: int.strict(),
  awardSweetValue: int.strict(),
  /** "Finish", "Expired", or another word while the task is open. */
  taskStatus: text.strict(),
  /** How long a chat shows the task, in seconds; 0 means for ever. */
  ttl: int.strict(),
})
export type SingleCpTask = RecordOf<typeof SingleCpTask>

/** The birthday of one of the two, or another day to remember. */
export const SingleAnniversary = record('SingleAnniversary', {
  /** "True" for a birthday. */
  birthday: text.strict(),
  diffDays: int.strict(),
  festivalName: text.strict(),
  festival: text.strict(),
  userId: int(),
  pic: text.strict(),
  festivalDesc: text.strict(),
})
export type SingleAnniversary = RecordOf<typeof SingleAnniversary>

export const CpGuideInfo = record('CpGuideInfo', {
  anniversaryList: list.strict(SingleAnniversary),
  taskInfo: object.strict(SingleCpTask),
})
export type CpGuideInfo = RecordOf<typeof CpGuideInfo>

/** Loads what a chat between close friends begins with. */
export const loadCpGuide = post('social/friend/cp/guideInfo', CpGuideInfo, { quiet: true }).takes<{
  friendId: number
}>()
