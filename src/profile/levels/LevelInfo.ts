import { int, maybe, type RecordOf, record, text } from '~/core/record'

/** The user's two levels: for coins spent, and for income earned. */
export const LevelInfo = record('LevelInfo', {
  charmLevel: int.strict(),
  headPic: text.strict(),
  levelExp: int.strict(),
  /** Null at the highest level. */
  nextLevel: maybe(int.strict()),
  nextLevelExp: int.strict(),
  userLevel: int.strict(),
  /** A picture that explains what the user gets at each level. */
  levelPic: text.strict(),
})
export type LevelInfo = RecordOf<typeof LevelInfo>
