import { int, json, jsonBool, list, type RecordOf, record, text } from '~/core/record'
import { type CallOptions, post } from '~/net/endpoint'
import { StoryItem } from './StoryItem'

export const StoryCategoryItem = record('StoryCategoryItem', { categoryName: text(), categoryId: int() })

export const StoryHomeAnswer = record('StoryHomeAnswer', {
  /** The index of the tab that is shown first. */
  defaultTable: int(1),
  categoryList: list.strict(StoryCategoryItem),
})

export const StoryListResponse = record('StoryListResponse', {
  /** The stories that the user has heard lately; sent only with the recommended stories. */
  playHisList: list.strict(StoryItem),
  list: list.strict(StoryItem),
  offset: int(),
  hasMore: jsonBool(),
})
export type StoryListResponse = RecordOf<typeof StoryListResponse>

export const StoryLikeResult = record('StoryLikeResult', { liked: jsonBool() })
export const PlayStartResult = record('PlayStartResult', { playLogId: text() })

/** A report on how a story is heard; `playDuration` is the position in ms. */
export interface PlayReport {
  readonly audioId: number
  readonly playLogId: string
  readonly playDuration: number
}

/** Makes an endpoint for reports. The user hasn't asked for them, so they aren't told of a failure. */
function report(path: string) {
  const send = post(path, json(), { quiet: true })
  return ({ playLogId, ...rest }: PlayReport, options?: CallOptions) =>
    send(playLogId ? { ...rest, playLogId } : rest, options)
}

export const StoryApi = {
  homeInfo: post('video/audio/category/homeInfo', StoryHomeAnswer),
  audioInfo: post('video/audio/audioInfo', StoryItem).takes<{ audioId: number }>(),

  likedList: post('video/audio/user/likedList', StoryListResponse).takes<{ offset: number }>(),
  recomList: post('video/audio/recomList', StoryListResponse).takes<{ offset: number }>(),
  pageListByCategory: post('video/audio/category/pageListByCategory', StoryListResponse).takes<{
    categoryId: number
    offset: number
    limit: number
  }>(),
  playHisList: post('video/audio/user/playHisList', StoryListResponse).takes<{ offset: number }>(),

  /** Likes a story, or takes the like back; the answer tells whether the user likes it now. */
  like: post('video/audio/user/like', StoryLikeResult).takes<{ audioId: number }>(),

  playStart: post('video/audio/user/playStart', PlayStartResult, { quiet: true }).takes<{
    audioId: number
    playDuration: number
  }>(),
  playing: report('video/audio/user/playing'),
  playStop: report('video/audio/user/playStop'),
  playEnd: report('video/audio/user/playEnd'),
}
