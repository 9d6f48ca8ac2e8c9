import type { Kind } from '~/core/kinds'
import { jsonBool, list, type RecordOf, record, text } from '~/core/record'
import { post } from '~/net/endpoint'
import { PostListPage } from '../models/PostListPage'
import { parseStringList } from './parseStringList'

/** What "social/post/pubPost" takes: only what the post has. */
export interface PublishPostRequest {
  readonly content: string
  /** Keys of stored pictures, joined by ",". */
  readonly pics?: string
  /** Of a single picture: "1080,1440". */
  readonly picSize?: string
  readonly videoUrl?: string
  readonly videoCover?: string
  readonly groupId?: number
  readonly headRealPeople: 'true' | 'false'
  readonly location?: string
  readonly city?: string
  readonly lat?: number
  readonly lng?: number
}

const texts: Kind<readonly string[]> = { ...list(text()), read: parseStringList }

/** Whether the post was taken, and what is wrong with it when it was not. */
export const PublishPostResult = record('PublishPostResult', {
  /** Keys or addresses of refused pictures. */
  failPicList: texts,
  /** Refused words. */
  failText: texts,
  message: text.strict(),
  result: jsonBool(),
})
export type PublishPostResult = RecordOf<typeof PublishPostResult>

// The page tells of a failure in its own words.
const untoasted = { untoasted: true }

export const publishApi = {
  publishPost: post('social/post/pubPost', PublishPostResult, untoasted).takes<PublishPostRequest>(),
  fetchOwnPosts: post('social/post/userPost', PostListPage, untoasted).takes<{
    userId: number
    offset: number
  }>(),
}
