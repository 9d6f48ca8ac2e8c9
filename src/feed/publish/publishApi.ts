import type { Kind } from '~/core/kinds'
import { jsonBool, list, type RecordOf, record, text } from '~/core/record'
import { post } from '~/net/endpoint'
import { PostListPage } from '../models/PostListPage'
import { parseStringList } from './parseStringList'

/** The request that publishes a post. Fields that the post doesn't need are missing. */
export interface PublishPostRequest {
  readonly content: string
  /** The storage keys of the pictures, joined by ",". */
  readonly pics?: string
  /** The size of a single picture, as "1080,1440"; missing for several pictures. */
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

/** Whether the service has accepted the post; if not, what is wrong with it. */
export const PublishPostResult = record('PublishPostResult', {
  /** The storage keys or addresses of refused pictures. */
  failPicList: texts,
  /** The refused words. */
  failText: texts,
  message: text.strict(),
  result: jsonBool(),
})
export type PublishPostResult = RecordOf<typeof PublishPostResult>

export const publishApi = {
  publishPost: post('social/post/pubPost', PublishPostResult).takes<PublishPostRequest>(),
  fetchOwnPosts: post('social/post/userPost', PostListPage).takes<{
    userId: number
    offset: number
  }>(),
}
