import { formatClockDuration } from '~/ui/helpers/text'
import type { StoryItem } from './StoryItem'

/** Writes a number as "9999", "1.2w" or "12w"; "w" stands for ten thousand. */
export function formatPlayCount(count: number): string {
  if (count < 10_000) return String(count)
  return `${(count / 10_000).toFixed(count < 100_000 ? 1 : 0)}w`
}

/** Writes a position in a story, given in ms, as "01:15" or "01:02:05". */
export const formatPlayerTime = (ms: number): string => formatClockDuration(ms / 1000)

/** Writes a time, given in ms, as "45秒", "2分5秒" or "1小时2分". */
export function formatListenedShort(ms: number): string {
  const seconds = Math.floor(ms / 1000)
  const [h, m, s] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  if (h > 0) return `${h}小时${m}分`
  return m > 0 ? `${m}分${s}秒` : `${s}秒`
}

/** Writes the time that is left as "25分钟", "1小时30分钟" or "1天0小时1分钟"; the minutes are never 0. */
export function formatRemainingLong(seconds: number): string {
  if (seconds < 1) return '0分钟'
  const days = Math.floor(seconds / 86_400)
  const hours = Math.floor(seconds / 3600) % 24
  const minutes = `${Math.floor(seconds / 60) % 60 || 1}分钟`
  if (days > 0) return `${days}天${hours}小时${minutes}`
  return hours > 0 ? `${hours}小时${minutes}` : minutes
}

/** Gives the seconds of the story that the user hasn't heard yet. */
function remainingSeconds({ remainingDuration, audioDuration, lastPlayDuration }: StoryItem): number {
  if (remainingDuration > 0) return remainingDuration
  return Math.max(0, audioDuration - Math.floor(Math.max(0, lastPlayDuration) / 1000))
}

/** How far the user has heard a story, for the cards of liked stories. */
export function storyProgressText(item: StoryItem): string {
  if (item.playEnd) return '已听完'
  const seconds = remainingSeconds(item)
  return seconds < 1 ? '继续收听' : `剩余${formatRemainingLong(seconds)}`
}

/** How far the user has heard a story, for the row of recent stories. */
export function recentProgressText(item: StoryItem): string {
  if (item.playEnd) return '已听完'
  const seconds = remainingSeconds(item)
  if (seconds > 0) return `剩余${formatListenedShort(seconds * 1000)}`
  return item.lastPlayDuration < 1 ? '继续收听' : `已听到${formatListenedShort(item.lastPlayDuration)}`
}

/** How far the user has heard a story, for the history. */
export const historyProgressText = (item: StoryItem): string =>
  item.playEnd ? '已听完' : `剩余${formatRemainingLong(remainingSeconds(item))}`
