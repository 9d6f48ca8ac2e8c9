import { int, maybe, type RecordOf, record, text } from '~/core/record'

/** How far somebody has come: by what he spends, or by what he earns. */
export const LevelInfo = record('LevelInfo', {
  charmLevel: int.strict(),
  headPic: text.strict(),
  levelExp: int.strict(),
  /** None at the top. */
  nextLevel: maybe(int.strict()),
  nextLevelExp: int.strict(),
  userLevel: int.strict(),
  /** A picture that tells what the levels give. */
  levelPic: text.strict(),
})
export type LevelInfo = RecordOf<typeof LevelInfo>
