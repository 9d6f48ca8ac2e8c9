import { int, jsonBool, list, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

/** What is said from one moment to another, in ms. */
export const SubtitleLine = record('SubtitleLine', { play: int(), end: int(), subtitle: text() })
export type SubtitleLine = RecordOf<typeof SubtitleLine>

const texts = list(text())

export const StoryItem = record('StoryItem', {
  audioId: int(),
  audioTitle: text(),
  audioDesc: text(),
  audioCoverUrl: text(),
  audioFileUrl: text(),
  /** In seconds. */
  audioDuration: int(),
  tags: { ...texts, read: (value: unknown) => texts.read(value).filter((tag) => tag !== '') },
  subtitle: list(SubtitleLine),
  likeCount: int(),
  playCount: int(),
  /** The user has heard it to its end. */
  playEnd: jsonBool(),
  /** Where the user stopped, in ms. */
  lastPlayDuration: int(),
  authorId: int(),
  authorNickname: brief(text()),
  authorHeadpic: text(),
  /** Seconds that are left to hear; 0 when the service does not say. */
  remainingDuration: int(),
  liked: jsonBool(),
  publishStatus: text(),
  audioStatusStr: text(),
  publishStartTime: text(),
  createTime: text(),
  createByAI: jsonBool(),
})
export type StoryItem = RecordOf<typeof StoryItem>

/** The line that is spoken at a moment; null between lines. */
export function currentSubtitleLine(item: StoryItem, position: number): SubtitleLine | null {
  return item.subtitle.find(({ play, end }) => play <= position && position <= end) ?? null
}
