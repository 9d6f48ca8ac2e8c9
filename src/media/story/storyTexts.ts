import { formatClockDuration } from '~/ui/helpers/text'
import type { StoryItem } from './StoryItem'

/** "9999", "1.2w", "12w". */
export function formatPlayCount(count: number): string {
  if (count < 10_000) return String(count)
  return `${(count / 10_000).toFixed(count < 100_000 ? 1 : 0)}w`
}

/** A place in a story, in ms, as "01:15" or "01:02:05". */
export const formatPlayerTime = (ms: number): string => formatClockDuration(ms / 1000)

/** "45秒", "2分5秒", "1小时2分". */
export function formatListenedShort(ms: number): string {
  const seconds = Math.floor(ms / 1000)
  const [h, m, s] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  if (h > 0) return `${h}小时${m}分`
  return m > 0 ? `${m}分${s}秒` : `${s}秒`
}

/** "25分钟", "1小时30分钟", "1天0小时1分钟": what is left is never less than a minute. */
export function formatRemainingLong(seconds: number): string {
  if (seconds < 1) return '0分钟'
  const days = Math.floor(seconds / 86_400)
  const hours = Math.floor(seconds / 3600) % 24
  const minutes = `${Math.floor(seconds / 60) % 60 || 1}分钟`
  if (days > 0) return `${days}天${hours}小时${minutes}`
  return hours > 0 ? `${hours}小时${minutes}` : minutes
}

/** Seconds that are left to hear. */
function remainingSeconds({ remainingDuration, audioDuration, lastPlayDuration }: StoryItem): number {
  if (remainingDuration > 0) return remainingDuration
  return Math.max(0, audioDuration - Math.floor(Math.max(0, lastPlayDuration) / 1000))
}

/** On the cards of the stories that the user likes. */
export function storyProgressText(item: StoryItem): string {
  if (item.playEnd) return '已听完'
  const seconds = remainingSeconds(item)
  return seconds < 1 ? '继续收听' : `剩余${formatRemainingLong(seconds)}`
}

/** In the strip of what was heard lately. */
export function recentProgressText(item: StoryItem): string {
  if (item.playEnd) return '已听完'
  const seconds = remainingSeconds(item)
  if (seconds > 0) return `剩余${formatListenedShort(seconds * 1000)}`
  return item.lastPlayDuration < 1 ? '继续收听' : `已听到${formatListenedShort(item.lastPlayDuration)}`
}

/** In the history. */
export const historyProgressText = (item: StoryItem): string =>
  item.playEnd ? '已听完' : `剩余${formatRemainingLong(remainingSeconds(item))}`
