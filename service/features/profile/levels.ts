import { LevelInfo } from '~/profile/levels/LevelInfo'
import type { Call } from '../../call'
import type { Person } from '../../people/Person'
import type { World } from '../../world'

const TOP_LEVEL = 50
/** The price of the first level in coins, and how much more each level costs than the one before. */
const STEP = 100

/** What a level costs in all, from the first one on. */
const costOf = (level: number) => (STEP * level * (level + 1)) / 2

type LevelKind = 'wealth' | 'charm'

/** What counts for a level: the coins that a person has spent for wealth, those spent on the person for charm. */
function pointsOf({ ledger }: World, { id, hasPast, level }: Person, kind: LevelKind): number {
  const moved = ledger
    .linesOf(id)
    .map(({ coins, cash }) => (kind === 'wealth' ? Math.max(0, -coins) : Math.max(0, cash) / 5))
  // People who live in the service had a level before the service started.
  return Math.round(moved.reduce((sum, each) => sum + each, costOf(hasPast ? level : 0)))
}

/** A person's level, the same wherever it is shown and whatever it decides. */
export function levelOf(world: World, person: Person, kind: LevelKind): number {
  const points = pointsOf(world, person, kind)
  let level = 0
  while (level < TOP_LEVEL && costOf(level + 1) <= points) level++
  return level
}

export function levelInfo({ me, world, origin }: Call, kind: LevelKind): LevelInfo {
  const [level, levelExp] = [levelOf(world, me, kind), pointsOf(world, me, kind)]
  const isTop = level === TOP_LEVEL
  return LevelInfo.make({
    userLevel: kind === 'wealth' ? level : 0,
    charmLevel: kind === 'charm' ? level : 0,
    headPic: me.headPic,
    levelExp,
    nextLevel: isTop ? null : level + 1,
    nextLevelExp: isTop ? levelExp : costOf(level + 1),
    levelPic: kind === 'charm' ? `${origin}cdn/mine/levels.svg` : '',
  })
}

/** What charm gives: `settings` has the prices. */
const privileges = [
  ['Lv.5', '更多消息和通话价格'],
  ['Lv.10', '更高的消息价格'],
  ['Lv.15', '更高的通话价格'],
  ['Lv.25', '全部价格'],
]

/** Draws what the levels of charm give. */
export function drawLevels(): string {
  const row = ([level, text]: readonly string[], index: number) => {
    const y = 70 + index * 46
    return `<rect x="16" y="${y}" width="62" height="28" rx="14" fill="#8A2BE2"/><text x="47" y="${y + 19}" text-anchor="middle" font-size="13" font-weight="700" fill="#fff">${level}</text><text x="94" y="${y + 19}" font-size="14" fill="#333">${text}</text>`
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 347 270" width="1041" height="810"><rect width="347" height="270" rx="13" fill="#fff"/><g font-family="PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif"><text x="16" y="42" font-size="17" font-weight="700" fill="#333">等级特权</text>${privileges.map(row).join('')}</g></svg>`
}
