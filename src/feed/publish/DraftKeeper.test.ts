import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userIdProvider } from '~/core/session'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { DraftKeeper } from './DraftKeeper'
import { imageItem, type PublishForm } from './PublishForm'
import { PublishFormNotifier } from './PublishFormNotifier'

const answer = vi.hoisted(() => ({ keep: undefined as boolean | undefined }))
vi.mock('~/ui/dialogs/showConfirmDialog', () => ({ showConfirmDialog: async () => answer.keep }))

let phone: FakePlatform
let page: AbortController
beforeEach(async () => {
  phone = installFakePlatform()
  page = new AbortController()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  userIdProvider.set(7)
})

/** Opens the page on a phone that keeps the draft "旧". */
async function open(start: Partial<PublishForm> = {}) {
  await KeyValueStore.current.write('pub_state_draft_7', JSON.stringify({ content: '旧' }))
  const form = new PublishFormNotifier(start)
  return { form, drafts: new DraftKeeper(form) }
}
const kept = () => JSON.parse(KeyValueStore.current.readString('pub_state_draft_7') ?? '{}').content ?? null

type Opened = 'alone' | 'from a circle' | 'with something shared' | 'before the draft was read'
type Edited = 'nothing' | 'a text' | 'a text before the draft was read'
type Choice = '保存' | '不保存' | 'none'
test.each<[Opened, Edited, Choice, shown: string, stored: string | null]>([
  ['alone', 'nothing', '保存', '旧', '旧'],
  ['alone', 'nothing', '不保存', '旧', null],
  ['alone', 'nothing', 'none', '旧', '旧'],
  ['alone', 'a text', '保存', '新', '新'],
  ['alone', 'a text', '不保存', '新', null],
  ['alone', 'a text before the draft was read', '保存', '新', '新'],
  ['alone', 'a text before the draft was read', '不保存', '新', '旧'],
  ['from a circle', 'nothing', '不保存', '旧', null],
  ['with something shared', 'nothing', '保存', '海报', '海报'],
  ['with something shared', 'nothing', '不保存', '海报', '旧'],
  ['with something shared', 'a text', '不保存', '新', '旧'],
  ['before the draft was read', 'nothing', 'none', '', '旧'],
  ['before the draft was read', 'a text', '不保存', '新', '旧'],
])('opened %s, edited %s, choice %s: shows "%s", keeps %j', async (opened, edited, choice, shown, stored) => {
  answer.keep = { 保存: true, 不保存: false, none: undefined }[choice]
  const { form, drafts } = await open({
    ...(opened === 'with something shared' && { content: '海报' }),
    ...(opened === 'from a circle' && { topic: { id: 3, name: '日常' } }),
  })
  if (edited === 'a text before the draft was read') form.change({ content: '新' })
  if (opened === 'alone' || opened === 'from a circle') await drafts.restore(page.signal)
  if (edited === 'a text') form.change({ content: '新' })
  expect(form.state.content).toBe(shown)
  if (opened === 'from a circle') expect(form.state.topic?.id).toBe(3)
  expect(await drafts.leave(page.signal)).toBe(!form.edited || choice !== 'none')
  expect(kept()).toBe(stored)
})

test('an empty form leaves no draft behind', async () => {
  const { form, drafts } = await open()
  await drafts.restore(page.signal)
  form.change({ content: '' })
  expect([await drafts.leave(page.signal), kept()]).toEqual([true, null])
})

test('each user of the phone has a draft with its pictures, also beside one from an earlier version', async () => {
  const paths = ['7.jpg', '8.jpg'].map((name) => phone.files.create(name, new Blob([name])).path)
  const draft = JSON.stringify({ content: '第一位', imagePaths: [paths[0]] })
  await KeyValueStore.current.writeAll({ pub_state_draft: draft, pub_state_draft_owner: 7 })
  await phone.files.keep(paths[0]!)
  /** Opens the page as this user, who may write something, and leaves it. Gives the draft that stood there. */
  const visit = async (userId: number, keep: boolean, written: Partial<PublishForm> = {}) => {
    userIdProvider.set(userId)
    answer.keep = keep
    const form = new PublishFormNotifier()
    const drafts = new DraftKeeper(form)
    await drafts.restore(page.signal)
    const { content, images } = form.state
    form.change(written)
    await drafts.leave(page.signal)
    return [content, ...images.map(({ path }) => path)]
  }
  expect(await visit(8, false, { content: '算了' })).toEqual([''])
  expect(await visit(8, true, { content: '第二位', images: [imageItem(paths[1]!)] })).toEqual([''])
  expect(await visit(7, true, { content: '第一位又来' })).toEqual(['第一位', paths[0]])
  expect(await visit(8, false)).toEqual(['第二位', paths[1]])
  expect([await visit(8, true), await visit(7, false)]).toEqual([[''], ['第一位又来', paths[0]]])
  expect([await visit(7, true), phone.files.count]).toEqual([[''], 0])
})

test('pictures and all else come back, as far as they are still there', async () => {
  answer.keep = true
  const file = (name: string) => phone.files.create(name, new Blob([name])).path
  const [one, gone] = [file('1.jpg'), file('2.jpg')]
  const { form, drafts } = await open()
  await drafts.restore(page.signal)
  const written: Partial<PublishForm> = {
    content: ' 周末 ',
    topic: { id: 3, name: '日常' },
    place: { location: '江边', city: '杭州市', position: { latitude: 30, longitude: 120 } },
    headRealPeople: true,
  }
  form.change({ ...written, images: [one, gone].map((path) => imageItem(path)) })
  await drafts.leave(page.signal)
  expect([...phone.files.kept]).toEqual([one, gone])

  await phone.files.delete(gone)
  const again = new PublishFormNotifier()
  const nextDrafts = new DraftKeeper(again)
  await nextDrafts.restore(page.signal)
  expect(again.state).toMatchObject({ ...written, images: [imageItem(one)], film: null })

  // A film takes the place of the pictures, whose files are then gone.
  const [film, cover] = [file('a.mp4'), file('a.png')]
  again.change({ images: [], film: { path: film, cover } })
  await nextDrafts.leave(page.signal)
  expect([...phone.files.kept].sort()).toEqual([film, cover].sort())
  expect(phone.files.exists(one)).toBe(false)
})

test('what is being written outlives the app, until it is given up', async () => {
  vi.useFakeTimers()
  const { form, drafts } = await open()
  await drafts.restore(page.signal)
  for (const content of ['还', '还没', '还没写完']) form.change({ content })
  expect(kept()).toBe('还')
  vi.advanceTimersByTime(1000)
  expect(kept()).toBe('还没写完')
  for (const content of ['还没', '还没写完呢']) form.change({ content })
  await moments.loginLost.run()
  expect(kept()).toBe('还没写完呢')
  for (const content of ['还没', '还没想好']) form.change({ content })
  phone.lifecycle.emit('inactive', 'hidden')
  expect(kept()).toBe('还没想好')

  answer.keep = false
  form.change({ content: '算' })
  form.change({ content: '算了' })
  await drafts.leave(page.signal)
  vi.advanceTimersByTime(1000)
  expect(kept()).toBeNull()
  vi.useRealTimers()
})
