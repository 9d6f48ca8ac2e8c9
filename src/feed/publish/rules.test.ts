import { beforeEach, expect, test, vi } from 'vitest'
import * as picker from '~/media/pictures/pickImages'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import * as toast from '~/ui/feedback/toast'
import { PostGroup } from '../models/PostGroup'
import { addMedia, chooseNew } from './addMedia'
import { findMarkedRanges } from './findMarkedRanges'
import { emptyForm, hintOf, imageItem, type PublishForm } from './PublishForm'
import { PublishFormNotifier } from './PublishFormNotifier'
import { parseStringList } from './parseStringList'
import { attachUploadKeys, markRefusedImages } from './refusedPictures'
import { requestOf } from './submitPost'

vi.mock('~/platform/pictures', () => ({
  async readPicture(file: Blob) {
    if ((await file.text()) === 'broken') throw new Error('No picture')
    return { close() {} }
  },
}))

beforeEach(() => void installFakePlatform())

test.each([
  [null, []],
  ['', []],
  ['[]', []],
  ['False', []],
  [
    ['a', null, ' b ', 3],
    ['a', 'b', '3'],
  ],
  ['["a", "b"]', ['a', 'b']],
  [`['a', "b", ]`, ['a', 'b']],
  ['a, b,,c', ['a', 'b', 'c']],
  ['加微信', ['加微信']],
])('%j names %j', (given, texts) => {
  expect(parseStringList(given)).toEqual(texts)
})

test.each([
  [['social/post/7/aa.jpg'], '100'],
  [['https://cdn.example.com/social/post/7/bb.jpg?w=10&h=20'], '010'],
  [['\\other\\cc.jpg', '/social/post/7/aa.jpg'], '101'],
  [['dd.jpg', '', 'jpg'], '000'],
])('refused: %j', (failPicList, marks) => {
  const keys = ['aa.jpg', 'bb.jpg', 'cc.jpg'].map((name) => `social/post/7/${name}`)
  const images = attachUploadKeys(
    keys.map((key) => imageItem(key)),
    keys,
  )
  const marked = markRefusedImages(images, failPicList)
  expect(marked.map(({ flagged }) => Number(flagged)).join('')).toBe(marks)
})

test.each([
  ['xaBc', ['AB', 'b'], ['aB']],
  ['abc', ['ab', 'c'], ['abc']],
  ['加V信，加v信', [' v信 ', '', 'x'], ['V信', 'v信']],
  ['aaa', ['aa'], ['aa']],
  ['İab', ['AB'], ['ab']],
  ['', ['a'], []],
])('in %j the words %j mark %j', (text, words, marked) => {
  expect(findMarkedRanges(text, words).map(({ start, end }) => text.slice(start, end))).toEqual(marked)
})

test.each([
  ['', 'abc', 'abc', undefined],
  ['ab', 'bcd', 'cd', '最多只能选择4张图片，已自动截取前4张'],
  ['ab', 'ab', '', '未添加新的图片'],
  ['', 'abcdef', 'abcd', '最多只能选择4张图片，已自动截取前4张'],
])('with the pictures "%s", picking "%s" adds "%s"', (before, picked, added, note) => {
  const images = (names: string) => [...names].map((name) => imageItem(name))
  expect(chooseNew(images(before), images(picked))).toEqual({ added: images(added), ...(note && { note }) })
})

test('a picture that cannot be read is refused when it is chosen, also a GIF', async () => {
  const { files } = installFakePlatform()
  const gif = (bytes: string) => files.create(`${bytes}.gif`, new Blob([bytes], { type: 'image/gif' })).path
  vi.spyOn(picker, 'pickImages').mockResolvedValue([gif('broken'), gif('whole')])
  const showToast = vi.spyOn(toast, 'showToast')
  const form = new PublishFormNotifier({ images: [imageItem('first.jpg')] })
  await addMedia(form, new AbortController().signal)
  const [, added, ...others] = form.state.images
  expect([await (await files.read(added?.path ?? ''))?.text(), others]).toEqual(['whole', []])
  expect(showToast.mock.calls).toEqual([['选择图片失败']])
})

test('a topic may ask something of its own', () => {
  const topics = [
    { groupId: 1, defaultDescType: ' t ', groupDesc: '今天吃了什么？' },
    { groupId: 2, defaultDescType: 'T', groupDesc: '  ' },
    { groupId: 3, defaultDescType: '', groupDesc: '不显示' },
  ].map((group) => PostGroup.make(group))
  const usual = hintOf(null, topics)
  const hints = [1, 2, 3, 4, null].map((id) => hintOf({ id, name: '' }, topics))
  expect(hints).toEqual(['今天吃了什么？', usual, usual, usual, usual])
})

const cafe = { location: '转角咖啡馆', city: '杭州市', position: { latitude: 30.2, longitude: 120.1 } }
test.each<[string, Partial<PublishForm>, object]>([
  ['nothing', { content: ' 你好 ' }, { content: '你好', headRealPeople: 'false' }],
  ['only the city of the phone', { city: '杭州市' }, { content: '', headRealPeople: 'false' }],
  [
    'a place',
    { place: cafe, topic: { id: 3, name: '日常' }, headRealPeople: true },
    {
      ...{ content: '', groupId: 3, headRealPeople: 'true' },
      ...{ location: '转角咖啡馆', city: '杭州市', lat: 30.2, lng: 120.1 },
    },
  ],
  [
    'a place that the map does not know',
    { place: { ...cafe, city: '', position: null }, topic: { id: null, name: '日常' } },
    { content: '', headRealPeople: 'false', location: '转角咖啡馆' },
  ],
])('a form with %s sends just that', (_, fields, request) => {
  expect(requestOf({ ...emptyForm, ...fields })).toEqual(request)
})
