import { LevelInfo } from '~/profile/levels/LevelInfo'
import type { Call } from '../../call'

const TOP_LEVEL = 50
/** The price of the first level in coins, and how much more each level costs than the one before. */
const STEP = 100

/** What a level costs in all, from the first one on. */
const costOf = (level: number) => (STEP * level * (level + 1)) / 2

/** The user's level: coins spent count for wealth, coins earned for charm. */
export function levelOf({ me, world, origin }: Call, kind: 'wealth' | 'charm'): LevelInfo {
  const lines = world.ledger.linesOf(me.id)
  const moved = lines.reduce(
    (sum, { coins, cash }) => sum + (kind === 'wealth' ? Math.max(0, -coins) : Math.max(0, cash) / 5),
    0,
  )
  // People who live in the service had a level before the service started.
  const levelExp = Math.round(costOf(me.hasPast ? me.level : 0) + moved)
  let level = 0
  while (level < TOP_LEVEL && costOf(level + 1) <= levelExp) level++
  const isTop = level === TOP_LEVEL
  return LevelInfo.make({
    userLevel: kind === 'wealth' ? level : 0,
    charmLevel: kind === 'charm' ? level : 0,
    headPic: me.headPic,
    levelExp,
    nextLevel: isTop ? null : level + 1,
    nextLevelExp: isTop ? levelExp : costOf(level + 1),
    levelPic: `${origin}cdn/mine/levels-${kind}.svg`,
  })
}

const privileges = {
  wealth: [
    ['Lv.5', '专属等级标识'],
    ['Lv.10', '进入推荐时更靠前'],
    ['Lv.20', '每月一张视频通话券'],
    ['Lv.35', '专属客服'],
  ],
  charm: [
    ['Lv.5', '魅力等级标识'],
    ['Lv.10', '通话单价上限提高'],
    ['Lv.20', '首页推荐位'],
    ['Lv.35', '生日当天官方祝福'],
  ],
}

/** Draws what the levels give; null for an unknown kind. */
export function drawLevels(kind: string): string | null {
  if (!Object.hasOwn(privileges, kind)) return null
  const rows = privileges[kind as keyof typeof privileges]
  const color = kind === 'wealth' ? '#B36A45' : '#8A2BE2'
  const row = ([level, text]: readonly string[], index: number) => {
    const y = 70 + index * 46
    return `<rect x="16" y="${y}" width="62" height="28" rx="14" fill="${color}"/><text x="47" y="${y + 19}" text-anchor="middle" font-size="13" font-weight="700" fill="#fff">${level}</text><text x="94" y="${y + 19}" font-size="14" fill="#333">${text}</text>`
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 347 270" width="1041" height="810"><rect width="347" height="270" rx="13" fill="#fff"/><g font-family="PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif"><text x="16" y="42" font-size="17" font-weight="700" fill="#333">等级特权</text>${rows.map(row).join('')}</g></svg>`
}
