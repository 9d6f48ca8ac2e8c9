import { int, list, type RecordOf, record, text } from '~/core/record'

export const UserTask = record('UserTask', {
  /** The reward in words. */
  awardInfo: text(),
  awardPic: text(),
  nowCount: int(),
  order: int(),
  taskCode: text(),
  taskDesc: text(),
  taskName: text(),
  touchType: text(),
  touchValue: text(),
  /** "Finish" when the user has done the task; any other word means that it is open. */
  taskStatus: text('NotFinish'),
  totalCount: int(),
  taskInfoPic: text(),
})
export type UserTask = RecordOf<typeof UserTask>

export const TaskType = record('TaskType', {
  /** "New" for the tasks of new users. */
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

/** The tasks that bring the user rewards. */
export const TaskHomeInfo = record('TaskHomeInfo', {
  adList: list(TaskAd),
  typeList: list(TaskType),
  taskType: text(),
})
export type TaskHomeInfo = RecordOf<typeof TaskHomeInfo>
