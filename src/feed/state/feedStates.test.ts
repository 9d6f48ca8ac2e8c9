import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { showToast } from '~/ui/feedback/toast'
import { Post, PostDetail } from '../models/Post'
import { postChanges } from '../models/PostChange'
import { PostDetailNotifier } from './PostDetailNotifier'
import { postSquare } from './PostSquareNotifier'
import { circlePosts, userPosts } from './pageLists'

/** A server whose answers the test sends. */
const server = vi.hoisted(() => ({
  asked: [] as { path: string; body: object; answer(data: unknown): void; fail(error: unknown): void }[],
}))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: ({ path, body }: { path: string; body: object }) =>
    new Promise((answer, fail) => server.asked.push({ path, body, answer, fail })),
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))

const LIST = 'social/post/list'
const DETAIL = 'social/post/postDetail'
const LIKE = 'social/post/postPraise'
const UNLIKE = 'social/post/cancelPraisePost'
const offline = new TransportError('connectionError')

const page = new AbortController().signal
const turn = () => new Promise((resolve) => setTimeout(resolve))
async function next(path: string) {
  await turn()
  const index = server.asked.findIndex((request) => request.path === path)
  if (index < 0) throw new Error(`Nobody asks for ${path}`)
  return server.asked.splice(index, 1)[0]!
}

const post = (postId: number, more: Partial<Post> = {}) => Post.make({ postId, praiseNum: 3, ...more })
const pageOf = (ids: readonly number[], more = {}) => ({
  postList: ids.map((id) => Post.write(post(id))),
  hasMore: true,
  ...more,
})
const { hot, latest } = {
  hot: () => postSquare().lists.hot,
  latest: () => postSquare().lists.latest,
}
const ids = (list: { state: { items: readonly Post[] } }) => list.state.items.map(({ postId }) => postId)
const likesOf = (list: { state: { items: readonly Post[] } }, postId: number) => {
  const found = list.state.items.find((one) => one.postId === postId)
  return found && [found.hasPraise, found.praiseNum]
}

beforeEach(() => {
  installFakePlatform()
  KeyValueStore.reset()
})
afterEach(() => {
  userScope.end()
  server.asked = []
  vi.mocked(showToast).mockClear()
})

async function loaded(list: () => ReturnType<typeof hot>, ...posts: number[]) {
  void list().load()
  ;(await next(LIST)).answer(pageOf(posts))
  await turn()
  return list()
}

test('a start shows the posts of the last run, and what stood around them, until newer ones have come', async () => {
  await KeyValueStore.instance()
  const around = { adList: [{ resUrl: 'a.png' }], groupList: [{ groupId: 5 }] }
  const first = hot().load()
  ;(await next(LIST)).answer(pageOf([1, 2], around))
  await first
  postChanges().publishDeleted(2)

  userScope.end()
  const { adList, groups } = postSquare().state
  expect([ids(hot()), ids(latest()), adList.length, groups.length]).toEqual([[1], [], 1, 1])
  const refreshing = hot().reload()
  ;(await next(LIST)).answer(pageOf([3]))
  await refreshing
  expect([ids(hot()), postSquare().state.adList]).toEqual([[3], []])
})

test('a refresh that failed leaves the next page where it was', async () => {
  const list = await loaded(latest, 1, 2, 3)
  void list.refresh()
  ;(await next(LIST)).fail(offline)
  await turn()
  void list.loadMore()
  const more = await next(LIST)
  expect(more.body).toEqual({ offset: 3, postType: 'New' })
  more.answer(pageOf([4, 5], { hasMore: false }))
  await turn()
  expect([ids(list), list.state.hasMore]).toEqual([[1, 2, 3, 4, 5], false])
})

test('what stands around the posts comes with first pages, and stays when another tab brings none', async () => {
  const adList = [{ adCode: 'a' }]
  void hot().load()
  void latest().load()
  ;(await next(LIST)).answer(
    pageOf([1], { adList, groupList: [{ groupId: 7 }], overflowGroup: { groupId: 7 } }),
  )
  ;(await next(LIST)).answer(pageOf([2]))
  void postSquare().loadGroupChoices()
  ;(await next('social/group/choose')).answer({ list: [{ groupId: 8 }] })
  await turn()
  void hot().loadMore()
  ;(await next(LIST)).answer(pageOf([3], { adList: [{ adCode: 'b' }] }))
  await turn()
  expect(postSquare().state).toMatchObject({
    adList,
    groups: [{ groupId: 7 }],
    overflowGroup: { groupId: 7 },
  })
})

test('the circles of a new post stand above posts that bring none, whichever come first', async () => {
  void hot().load()
  void postSquare().loadGroupChoices()
  ;(await next('social/group/choose')).answer({ list: [{ groupId: 8 }] })
  await turn()
  ;(await next(LIST)).answer(pageOf([1]))
  await turn()
  expect(postSquare().state.groups).toMatchObject([{ groupId: 8 }])
})

test('a post that was deleted or liked while a list loads stays so', async () => {
  const list = await loaded(latest, 1, 2, 3)
  void list.refresh()
  const old = await next(LIST)
  postChanges().publishDeleted(2)
  postChanges().publishPraise(true, 3)
  void list.togglePraise(list.state.items[0]!)
  expect(ids(list)).toEqual([1, 3])
  old.answer(pageOf([1, 2, 3]))
  await turn()
  expect([ids(list), likesOf(list, 1), likesOf(list, 3)]).toEqual([
    [1, 3],
    [true, 4],
    [true, 4],
  ])
  // The like of post 1 has had no answer so far.
  ;(await next(LIKE)).fail(offline)
  await turn()
  expect(likesOf(list, 1)).toEqual([false, 3])
})

test.each([
  // `answers` has the requests in turn; `here` is what the tapped list shows in the end, `elsewhere` another list.
  { taps: 1, answers: [LIKE], here: [true, 4], elsewhere: [true, 4] },
  { taps: 1, answers: [`${LIKE} fails`], here: [false, 3], elsewhere: [false, 3] },
  { taps: 2, answers: [LIKE, UNLIKE], here: [false, 3], elsewhere: [false, 3] },
  { taps: 2, answers: [`${LIKE} fails`, `${UNLIKE} fails`], here: [false, 3], elsewhere: [false, 3] },
  { taps: 2, answers: [LIKE, `${UNLIKE} fails`], here: [true, 4], elsewhere: [false, 3] },
  { taps: 3, answers: [LIKE], here: [true, 4], elsewhere: [true, 4] },
  { taps: 3, answers: [`${LIKE} fails`, LIKE], here: [true, 4], elsewhere: [true, 4] },
])('$taps taps on the heart, $answers', async ({ taps, answers, here, elsewhere }) => {
  const list = await loaded(hot, 1)
  const other = await loaded(latest, 1)
  for (let tap = 1; tap <= taps; tap++) {
    void list.togglePraise(list.state.items[0]!)
    expect(likesOf(list, 1)).toEqual(tap % 2 ? [true, 4] : [false, 3])
  }
  for (const answer of answers) {
    const [path = '', fails] = answer.split(' ')
    const request = await next(path)
    // Likes are sent one at a time; otherwise the service could take the last tap for the first.
    expect(server.asked).toEqual([])
    if (fails) request.fail(offline)
    else request.answer(null)
  }
  await turn()
  expect([server.asked, likesOf(list, 1), likesOf(other, 1)]).toEqual([[], here, elsewhere])
})

test('a like that ends after a logout reaches nothing of the next user', async () => {
  const list = await loaded(hot, 1)
  void list.togglePraise(list.state.items[0]!)
  const like = await next(LIKE)
  userScope.end()
  like.answer(null)
  await turn()
  expect([postChanges().state, ids(hot())]).toEqual([null, []])
})

test('a circle comes with its first page, and with none without it', async () => {
  const { list, group } = circlePosts(5, page)
  void list.load()
  ;(await next('social/group/postList')).answer(pageOf([1, 2]))
  ;(await next('social/group/detail')).fail(offline)
  await turn()
  expect([list.state.failed, ids(list), group.state]).toEqual([true, [], null])

  void list.refresh()
  ;(await next('social/group/detail')).answer({ groupName: '周末去哪儿' })
  ;(await next('social/group/postList')).answer({ list: pageOf([1, 2]).postList })
  await turn()
  void list.loadMore()
  const more = await next('social/group/postList')
  expect([more.body, group.state?.groupName, server.asked]).toEqual([
    { groupId: 5, offset: 2 },
    '周末去哪儿',
    [],
  ])
})

test('a closed page hears no more of posts', async () => {
  const list = userPosts(9, page)
  void list.load()
  ;(await next('social/post/userPost')).answer(pageOf([1]))
  await turn()
  const stop = list.followChanges()
  postChanges().publishPraise(true, 1)
  expect(likesOf(list, 1)).toEqual([true, 4])
  stop()
  postChanges().publishDeleted(1)
  expect(ids(list)).toEqual([1])
})

test.each([
  ['is there', { post: Post.write(post(1, { content: '新' })) }, 'loaded', '新', 0],
  ['is gone', PostDetail.write({ post: null }), 'missing', '旧', 1],
  ['is refused', new ApiError(400, '动态不存在'), 'missing', '旧', 1],
  ['cannot be asked for', new TransportError('connectionError'), 'failed', '旧', 1],
])('a post from a list that %s', async (_, answer, phase, content, toasts) => {
  const detail = new PostDetailNotifier(1, post(1, { content: '旧' }), page)
  void detail.load()
  const request = await next(DETAIL)
  if (answer instanceof Error) request.fail(answer)
  else request.answer(answer)
  await turn()
  expect(detail.state).toMatchObject({ phase, post: { content } })
  expect(showToast).toHaveBeenCalledTimes(toasts)
})

test('a page without its post shows why, and no toast at each of its tries', async () => {
  const detail = new PostDetailNotifier(1, null, page)
  void detail.load()
  ;(await next(DETAIL)).fail(new TransportError('badResponse', { status: 503 }))
  await turn()
  expect(detail.state.phase).toBe('failed')
  expect(showToast).not.toHaveBeenCalled()
})

test('a like on the page of a post outlives its load, and shows in the lists', async () => {
  const list = await loaded(hot, 1)
  const detail = new PostDetailNotifier(1, list.state.items[0]!, page)
  detail.followChanges()
  void detail.load()
  const load = await next(DETAIL)
  void detail.togglePraise()
  expect([detail.state.post?.praiseNum, likesOf(list, 1)]).toEqual([4, [false, 3]])
  ;(await next(LIKE)).answer(null)
  await turn()
  load.answer({ post: Post.write(post(1)) })
  await turn()
  expect([detail.state.post?.praiseNum, likesOf(list, 1)]).toEqual([4, [true, 4]])
})
