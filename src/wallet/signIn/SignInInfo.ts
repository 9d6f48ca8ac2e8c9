import { flag, int, list, type RecordOf, record, text } from '~/core/record'

export const SignDetailItem = record('SignDetailItem', {
  awardName: text.strict(),
  /** The amount of the reward in words. */
  count: text.strict(),
  dayIndex: int.strict(),
  pic: text.strict(),
  hasSigned: flag(),
  /** Whether this is today's entry. */
  currentIndex: flag(),
  tips: text.strict(),
})
export type SignDetailItem = RecordOf<typeof SignDetailItem>

/** The seven days of the sign-in, and what the service offers the user next. */
export const SignInInfo = record('SignInInfo', {
  nowDayIndex: int.strict(),
  nowDaySigned: flag(),
  showPopup: flag(),
  signDetailList: list.strict(SignDetailItem),
  signRemind: flag(),
  taskInfo: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type SignInInfo = RecordOf<typeof SignInInfo>

/** Gives today's reward; null when the service has none for today. */
export const findTodaySignItem = ({ signDetailList, nowDayIndex }: SignInInfo): SignDetailItem | null =>
  signDetailList.find(({ dayIndex }) => dayIndex === nowDayIndex) ?? null

/** Gives for how many days in a row the user has signed in. */
export const signInStreak = ({ nowDayIndex, nowDaySigned }: SignInInfo): number =>
  Math.max(0, nowDaySigned ? nowDayIndex : nowDayIndex - 1)
