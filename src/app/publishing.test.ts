import { beforeEach, expect, test, vi } from 'vitest'
import type { PublishForm } from '~/feed/publish/PublishForm'
import { soon } from '~/testing/soon'
import type { Fault } from '../../service/Faults'
import { allPosts, postsOf } from '../../service/features/posts/allPosts'
import { enterApp, startWithService } from './testApp'

const { service, app } = await startWithService()
await enterApp(app, '13800000002')

const page = new AbortController().signal
const me = () => app.session.userIdProvider.state ?? 0
const mine = () => postsOf(service.world, me(), me())
beforeEach(() => {
  for (const { id } of mine()) allPosts(service.world).delete(id)
})

const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNk+A8AAQUBAScY42YAAAAASUVORK5CYII=',
  'base64',
)

async function formWith(pictures: number, fields: Partial<PublishForm>) {
  const [{ PublishFormNotifier }, { imageItem }, { submitPost }] = await Promise.all([
    import('~/feed/publish/PublishFormNotifier'),
    import('~/feed/publish/PublishForm'),
    import('~/feed/publish/submitPost'),
  ])
  const picture = () => imageItem(app.phone.files.create('a.png', new Blob([PIXEL])).path)
  const form = new PublishFormNotifier({ ...fields, images: Array.from({ length: pictures }, picture) })
  return { form, submit: () => submitPost(form, page) }
}

test('others see a post after its review, with its circle and place', { timeout: 20_000 }, async () => {
  const { submit } = await formWith(2, {
    content: ' 江边的风 ',
    topic: { id: 1, name: '周末去哪儿' },
    place: { location: '滨江步道', city: '杭州市', position: null },
  })
  expect(await submit()).toBe(true)
  const [post = expect.fail()] = mine()
  expect(post).toMatchObject({ content: '江边的风', groupId: 1, location: '滨江步道', city: '杭州市' })
  expect(post.pictures.map(({ pic }) => pic.replace(/.*\?/, ''))).toEqual(['w=1&h=1', 'w=1&h=1'])
  const seen = () => postsOf(service.world, me(), 1).length
  expect(seen()).toBe(0)
  await soon(() => expect(seen()).toBe(1))
})

test('what the service refuses is marked until the next attempt', async () => {
  const { form, submit } = await formWith(2, { content: '这很违规' })
  expect(await submit()).toBe(false)
  const marks = () => [form.state.refusedWords, form.state.images.map(({ flagged }) => flagged)]
  expect(marks()).toEqual([['违规'], [true, false]])
  form.change({ content: '这很好' })
  expect(marks()[0]).toEqual(['违规'])
  expect([await submit(), mine().length]).toEqual([true, 1])
  expect(marks()).toEqual([[], [false, false]])
})

const POST = 'social/post/pubPost'
const OWN = 'social/post/userPost'
const lost: Fault = { broken: 'lost' }
test.each<[string, [path: string, fault: Fault][], attempts: boolean[]]>([
  ['the answer is lost', [[POST, lost]], [true]],
  ['the answer cannot be read', [[POST, { broken: 'garbage' }]], [true]],
  [
    'the line is cut for longer',
    [
      [POST, lost],
      [OWN, lost],
    ],
    [false, true],
  ],
  [
    'it stays cut',
    [
      [POST, lost],
      [OWN, lost],
      [OWN, lost],
    ],
    [false, false, true],
  ],
  ['the service refuses once', [[POST, { code: 400 }]], [false, true]],
  ['nothing can be uploaded at first', [['user/app/ossSign', lost]], [false, true]],
])('one post, whatever happens: %s', async (_, faults, attempts) => {
  for (const [path, fault] of faults) service.faults.next(path, fault)
  const { form, submit } = await formWith(1, { content: '第1次' })
  for (const [i, published] of attempts.entries()) {
    form.change({ content: `第${i + 1}次` })
    expect(await submit()).toBe(published)
  }
  expect(mine().map(({ content }) => content)).toEqual([`第${attempts.length}次`])
})

test('a new post stands among the latest, also when they were being loaded as it was sent', async () => {
  const { postSquare } = await import('~/feed/state/PostSquareNotifier')
  const { feedApi } = await import('~/feed/feedApi')
  const { latest } = postSquare().lists
  const before = await feedApi.fetchPostList({ offset: 0, postType: 'New' })
  let answer = () => {}
  const late = new Promise<typeof before>((resolve) => {
    answer = () => resolve(before)
  })
  vi.spyOn(feedApi, 'fetchPostList').mockReturnValueOnce(late)
  void latest.reload()
  const { submit } = await formWith(1, { content: '刚写的' })
  expect(await submit()).toBe(true)
  answer()
  await soon(() => expect(latest.state.items[0]?.content).toBe('刚写的'))
})

test('a like reaches the service and the other lists, a post that is deleted leaves them all', async () => {
  const { postSquare } = await import('~/feed/state/PostSquareNotifier')
  const { feedApi } = await import('~/feed/feedApi')
  const { postChanges } = await import('~/feed/models/PostChange')
  const { hot, latest } = postSquare().lists
  const own = allPosts(service.world).add(
    {
      ...{ authorId: me(), content: '灯塔', pictures: [], film: null, groupId: 0, city: '', location: '' },
      time: service.world.now(),
    },
    { likes: new Set(service.world.people.keys()) },
  )
  own.likes.delete(me())
  await Promise.all([hot.load(), latest.load()])
  const seen = () => [hot, latest].map(({ state }) => state.items.find(({ postId }) => postId === own.id))
  const [post = expect.fail()] = seen()
  await hot.togglePraise(post)
  expect(own.likes.has(me())).toBe(true)
  expect(seen()).toMatchObject([{ hasPraise: true }, { hasPraise: true, praiseNum: own.likes.size }])

  await feedApi.deletePost({ postId: own.id })
  postChanges().publishDeleted(own.id)
  expect([...seen(), allPosts(service.world).get(own.id)]).toEqual([undefined, undefined, null])
})
