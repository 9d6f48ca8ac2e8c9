import { int, jsonBool, list, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

/** A subtitle, with the times in ms from which and until which it is shown. */
export const SubtitleLine = record('SubtitleLine', { play: int(), end: int(), subtitle: text() })
export type SubtitleLine = RecordOf<typeof SubtitleLine>

const texts = list(text())

export const StoryItem = record('StoryItem', {
  audioId: int(),
  audioTitle: text(),
  audioDesc: text(),
  audioCoverUrl: text(),
  audioFileUrl: text(),
  /** Length in seconds. */
  audioDuration: int(),
  tags: { ...texts, read: (value: unknown) => texts.read(value).filter((tag) => tag !== '') },
  subtitle: list(SubtitleLine),
  likeCount: int(),
  playCount: int(),
  /** Whether the user has heard the story to its end. */
  playEnd: jsonBool(),
  /** The position, in ms, where the user stopped. */
  lastPlayDuration: int(),
  authorId: int(),
  authorNickname: brief(text()),
  authorHeadpic: text(),
  /** The seconds that the user hasn't heard yet; 0 when the service doesn't say. */
  remainingDuration: int(),
  liked: jsonBool(),
  publishStatus: text(),
  audioStatusStr: text(),
  publishStartTime: text(),
  createTime: text(),
  createByAI: jsonBool(),
})
export type StoryItem = RecordOf<typeof StoryItem>

/** Gives the subtitle for a position in ms; null between subtitles. */
export function currentSubtitleLine(item: StoryItem, position: number): SubtitleLine | null {
  return item.subtitle.find(({ play, end }) => play <= position && position <= end) ?? null
}
