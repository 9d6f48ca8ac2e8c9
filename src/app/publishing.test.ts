import { beforeEach, expect, test, vi } from 'vitest'
import type { PublishForm } from '~/feed/publish/PublishForm'
import { soon } from '~/testing/soon'
import type { Fault } from '../../service/Faults'
import { allPosts, postsOf } from '../../service/features/posts/allPosts'
import { enterApp, startWithService } from './testApp'

const answer = vi.hoisted(() => ({ deletes: true, asked: [] as unknown[] }))
vi.mock('~/ui/dialogs/showConfirmDialog', () => ({
  showConfirmDialog: async (question: unknown) => {
    answer.asked.push(question)
    return answer.deletes
  },
}))

const { service, app } = await startWithService()
await enterApp(app, '13800000002')

let page: AbortSignal
const me = () => app.session.userIdProvider.state ?? 0
const mine = () => postsOf(service.world, me(), me())
beforeEach(() => {
  for (const { id } of mine()) allPosts(service.world).delete(id)
  // An open form would go on storing its draft in the next test.
  const leaving = new AbortController()
  page = leaving.signal
  return () => leaving.abort()
})

const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNk+A8AAQUBAScY42YAAAAASUVORK5CYII=',
  'base64',
)

const newPicture = () => app.phone.files.create('a.png', new Blob([PIXEL])).path

async function formWith(pictures: number, fields: Partial<PublishForm>) {
  const [{ PublishFormNotifier }, { imageItem }, { submitPost }] = await Promise.all([
    import('~/feed/publish/PublishFormNotifier'),
    import('~/feed/publish/PublishForm'),
    import('~/feed/publish/submitPost'),
  ])
  const images = Array.from({ length: pictures }, () => imageItem(newPicture()))
  const form = new PublishFormNotifier({ ...fields, images })
  return { form, submit: () => submitPost(form, page) }
}

test('others see a post after its review, with its circle and place', async () => {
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

test.each<[string, Fault, string[]]>([
  [POST, { code: 400, message: '你已被禁言三天' }, ['你已被禁言三天']],
  [POST, { code: 501, message: '你已被禁言三天' }, ['你已被禁言三天']],
  // No toast lies over the service's dialog.
  [POST, { code: 505, errorData: { content: '完成实名认证后才能发动态' } }, []],
  [POST, { code: 400 }, ['发布失败']],
  ['user/app/ossSign', { code: 400, message: '今日上传已达上限' }, ['今日上传已达上限']],
])('why the service takes no post is read once: %s, %o', async (path, fault, words) => {
  const { toastQueue } = await import('~/ui/feedback/toast')
  const toast = vi.spyOn(toastQueue, 'enqueue').mockClear()
  service.faults.next(path, fault)
  const { submit } = await formWith(1, { content: '你好' })
  expect([await submit(), toast.mock.calls.map(([text]) => text)]).toEqual([false, words])
})

test('the form is covered until the post has gone, whatever else the service refuses meanwhile', async () => {
  const { layers } = await import('~/ui/layers')
  const { feedApi } = await import('~/feed/feedApi')
  const isCovered = () => layers.state.layers.some(({ leaving, modal }) => modal && !leaving)
  const { submit } = await formWith(1, { content: '你好' })
  service.faults.next(POST, { broken: null, delay: 1000 })
  const reached = vi.spyOn(service.faults, 'take')
  const publishing = submit()
  await soon(() => expect(reached).toHaveBeenCalledWith(POST))
  service.faults.next('social/post/list', { code: 501 })
  await expect(feedApi.fetchPostList({ offset: 0, postType: 'New' })).rejects.toMatchObject({ code: 501 })
  expect(isCovered()).toBe(true)
  expect([await publishing, isCovered()]).toEqual([true, false])
})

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
  // Once another line is found the app asks by itself what has become of the post, which would take one of the faults.
  const { moments } = await import('~/core/moments')
  vi.spyOn(moments.networkBack, 'run').mockResolvedValue()
  for (const [path, fault] of faults) service.faults.next(path, fault)
  const { form, submit } = await formWith(1, { content: '第1次' })
  for (const [i, published] of attempts.entries()) {
    form.change({ content: `第${i + 1}次` })
    expect(await submit()).toBe(published)
  }
  expect(mine().map(({ content }) => content)).toEqual([`第${attempts.length}次`])
})

test('a film whose answer was lost is published once', async () => {
  const film = { path: app.phone.files.create('a.mp4', new Blob(['film'])).path, cover: newPicture() }
  const { submit } = await formWith(0, { content: '海浪', film })
  service.faults.next(POST, lost)
  expect([await submit(), mine().length]).toEqual([true, 1])
})

/** Publishes a post whose answer is lost, and so is the question whether it is public. Then the user may write on. */
async function publishUnheard(writesOn = '') {
  const [{ saveDraft, clearDraft }, { DraftKeeper }, { PublishFormNotifier }, { moments }] =
    await Promise.all([
      import('~/feed/publish/PublishDraft'),
      import('~/feed/publish/DraftKeeper'),
      import('~/feed/publish/PublishFormNotifier'),
      import('~/core/moments'),
    ])
  const { form, submit } = await formWith(1, { content: '第一条' })
  await saveDraft(form.state)
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  service.faults.next(POST, lost)
  service.faults.next(OWN, lost)
  expect(await submit()).toBe(false)
  expect(JSON.stringify(toast.mock.lastCall)).toContain('网络异常，暂时无法确认动态是否已发布')
  form.change({ content: form.state.content + writesOn })
  await saveDraft(form.state)
  const restore = async () => {
    const next = new PublishFormNotifier()
    await new DraftKeeper(next).restore(page)
    return next
  }
  return { restore, clearDraft, askAgain: moments.networkBack.run }
}
const contents = () => mine().map(({ content }) => content)

test('a draft whose post turns out to be public is not gone on with', async () => {
  const { restore } = await publishUnheard()
  expect((await restore()).state).toMatchObject({ content: '', images: [] })
  expect(contents()).toEqual(['第一条'])
})

test('what was written on in a draft is there, though the post as it was is public', async () => {
  const { restore } = await publishUnheard('，又写了很多')
  expect((await restore()).state).toMatchObject({ content: '第一条，又写了很多', images: [{}] })
})

test('something else that is written in a kept draft takes nothing back', async () => {
  const { restore } = await publishUnheard()
  service.faults.next(OWN, lost)
  const form = await restore()
  const { form: other } = await formWith(1, { content: '第二条' })
  form.change(other.state)
  const { submitPost } = await import('~/feed/publish/submitPost')
  expect([form.state.content, await submitPost(form, page)]).toEqual(['第二条', true])
  expect(contents()).toEqual(['第二条', '第一条'])
})

test.each([
  [true, []],
  [false, ['第一条']],
])('who has given up a post that is public is asked once whether it goes: %s', async (deletes, left) => {
  const { clearDraft, askAgain } = await publishUnheard()
  Object.assign(answer, { deletes, asked: [] })
  await askAgain()
  expect(answer.asked).toEqual([])
  await clearDraft()
  const { turnOfPublishing } = await import('~/feed/publish/askAboutSentPosts')
  const { publishApi } = await import('~/feed/publish/publishApi')
  const asks = vi.spyOn(publishApi, 'fetchOwnPosts')
  // The draft is open in the form of another window.
  app.phone.turns.taken.add(turnOfPublishing())
  await askAgain()
  expect(asks).not.toHaveBeenCalled()
  app.phone.turns.taken.clear()
  await askAgain()
  await soon(() => expect([answer.asked.length, contents()]).toEqual([1, left]))
  await askAgain()
  expect(answer.asked).toHaveLength(1)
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
  const { deletePost } = await import('~/feed/state/deletePost')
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

  // A post that the service refuses to delete stays where it is.
  service.faults.next('social/post/deletePost', { code: 400 })
  await expect(deletePost(own.id)).rejects.toMatchObject({ code: 400 })
  expect(seen()).not.toContain(undefined)

  // The answer to the deletion is lost, and so is that to the first question for the post: nobody knows whether it is
  // deleted.
  service.faults.next('social/post/deletePost', lost)
  service.faults.next('social/post/postDetail', lost)
  await expect(deletePost(own.id)).rejects.toThrow('暂时无法确认动态是否已删除')
  expect(seen()).not.toContain(undefined)
  await deletePost(own.id)
  expect([...seen(), allPosts(service.world).get(own.id)]).toEqual([undefined, undefined, null])
})
