import { isJsonMap, parseDecimal } from '~/core/json'
import { goMainTab } from '~/navigation/goMainTab'
import { withQuery } from '~/navigation/location'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'
import { SharePublishDraft } from './SharePublishDraft'

export type { SharePublishDraft }

const wholeOrNull = (text: string | null): number | null => (text === null ? null : parseDecimal(text))
const positive = (id: number | null): number | null => (id !== null && id > 0 ? id : null)

/** The title of a page with one person's posts. */
export function titleOfPosts({ isSelf, nickname }: { isSelf: boolean; nickname: string }): string {
  return isSelf ? '我的动态' : `${nickname || 'TA'}的动态`
}

export const pages = {
  publishTrend: page('/publish-trend', {
    load: () => import('./publish/PublishPage'),
    read: ({ query, extra }) => ({
      groupId: wholeOrNull(query('groupId')),
      groupName: query('groupName') ?? '',
      draft: isJsonMap(extra) ? SharePublishDraft.read(extra) : null,
    }),
    feature: '动态发布',
    once: true,
  }),
  dynamicDetail: page('/dynamic-detail/:postId', {
    load: () => import('./pages/PostDetailPage'),
    read: ({ id, extra }) => ({ postId: parseDecimal(id) ?? 0, post: extra }),
  }),
  circleDynamic: page('/circle-dynamic/:groupId', {
    load: () => import('./pages/CirclePostsPage'),
    read: ({ id, query }) => ({ groupId: parseDecimal(id) ?? 0, groupName: query('groupName') ?? '' }),
  }),
  myDynamic: page('/my-dynamic', {
    load: () => import('./pages/UserPostsPage'),
    read: ({ query }) => ({
      userId: wholeOrNull(query('userId')),
      nickname: query('nickname') ?? '',
      isSelf: query('isSelf') !== 'false',
    }),
  }),
  dynamicSquare: page('/dynamic-square', {
    load: () => import('./square/PostSquarePage'),
    read: () => ({ hasBack: true }),
  }),
  videoDating: page('/video-dating', { load: () => import('./dating/VideoDatingPage'), feature: '视频交友' }),
}

export const openDynamicDetail = (postId: number, extra: unknown = null) =>
  push(`/dynamic-detail/${postId}`, extra)

export const openCircleDynamic = (groupId: number, groupName = '') =>
  push(withQuery(`/circle-dynamic/${groupId}`, { groupName }))

interface PublishStart {
  groupId?: number | null
  groupName?: string
  /** What the post begins with, such as a poster that was shared. */
  draft?: SharePublishDraft | null
}
export const openPublishTrend = ({ groupId = 0, groupName = '', draft = null }: PublishStart = {}) =>
  push(withQuery('/publish-trend', { groupId: positive(groupId), groupName: groupName.trim() }), draft)

interface Author {
  nickname?: string
  isSelf?: boolean
  userId?: number | null
}
export const openMyDynamic = ({ nickname = '', isSelf = true, userId = null }: Author = {}) =>
  push(
    withQuery('/my-dynamic', { userId: positive(userId), nickname: nickname.trim(), isSelf: String(isSelf) }),
  )
export const openDynamicSquare = () => push('/dynamic-square')

export const touchActions: TouchEffects = {
  Post: () => goMainTab('dynamic'),
  PostPager: openDynamicSquare,
  MyPost: () => openMyDynamic(),
  PubPost: () => openPublishTrend(),
  PostDetail: withId((postId) => openDynamicDetail(postId)),
  VideoDating: () => push('/video-dating'),
}
