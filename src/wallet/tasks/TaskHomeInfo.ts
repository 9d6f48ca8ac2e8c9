import { int, list, type RecordOf, record, text } from '~/core/record'

export const UserTask = record('UserTask', {
  /** The reward in the service's words. */
  awardInfo: text(),
  awardPic: text(),
  nowCount: int(),
  order: int(),
  taskCode: text(),
  taskDesc: text(),
  taskName: text(),
  touchType: text(),
  touchValue: text(),
  /** "Finish" when the user has done it; anything else is still to do. */
  taskStatus: text('NotFinish'),
  totalCount: int(),
  taskInfoPic: text(),
})
export type UserTask = RecordOf<typeof UserTask>

export const TaskType = record('TaskType', {
  /** "New" is for those who have just come. */
  taskType: text(),
  taskTypeName: text(),
  taskList: list(UserTask),
})
export type TaskType = RecordOf<typeof TaskType>

export const TaskAd = record('TaskAd', {
  adId: text(),
  resUrl: text(),
  touchType: text(),
  touchValue: text(),
})
export type TaskAd = RecordOf<typeof TaskAd>

/** What the user can do for a reward. */
export const TaskHomeInfo = record('TaskHomeInfo', {
  adList: list(TaskAd),
  typeList: list(TaskType),
  taskType: text(),
})
export type TaskHomeInfo = RecordOf<typeof TaskHomeInfo>
