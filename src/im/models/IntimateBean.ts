import { flag, int, list, map, type RecordOf, record, text } from '~/core/record'

/** The intimacy between the user and somebody else, and what is new about it. */
export const IntimateBean = record('IntimateBean', {
  intimateLevel: int.strict(),
  nextIntimateLevel: int.strict(),
  intimateNum: int.strict(),
  nextIntimateNum: int.strict(),
  imUserId: text.strict(),
  relationId: text.strict(),
  ruleUrl: text.strict(),
  msgFree: flag(),
  userIds: list.strict(int.strict()),
  tips: list.strict(map.strict()),
})
export type IntimateBean = RecordOf<typeof IntimateBean>
