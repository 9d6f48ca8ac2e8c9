import { Asset } from '~/ui/pictures/Asset'

const HIGHEST = 30

function intimacyLevelIconPath(level: number): string | null {
  if (level < 1 || level > HIGHEST) return null
  return `assets/images/intimate/intimate_level_${String(level).padStart(2, '0')}.png`
}

/** The badge for how close the user and somebody else are; draws nothing without a level. */
export function IntimacyLevelBadge({ level }: { level: number }) {
  const path = intimacyLevelIconPath(level)
  return path && <Asset name={path} width={46} label={`亲密度等级${level}`} style={{ flex: 'none' }} />
}
