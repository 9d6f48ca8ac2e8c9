import { expect, test, vi } from 'vitest'
import { Post, PostGroupRef, PostPicture } from '../models/Post'
import { ButtonHiding } from '../pages/ButtonHiding'
import { mediaSize, singleMediaSize } from './mediaSize'
import { openChatWithPostQuote, openPostDetail } from './openPost'
import { parsePostTime, postDateLabel, postInfoLine, postProfileLine, postTopicText } from './postTexts'

const steps = vi.hoisted(() => [] as unknown[])
vi.mock('~/navigation/navigation', () => ({
  push: (...page: unknown[]) => steps.push(page),
  pageStack: {},
}))
vi.mock('~/media/video/PlayerSlot', () => ({ playerSlot: { release: () => steps.push('player freed') } }))

const now = new Date(2024, 2, 7, 23).getTime()
const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE

test.each([
  [-5 * SECOND, '刚刚'],
  [59 * SECOND, '刚刚'],
  [60 * SECOND, '1分钟前'],
  [59.9 * MINUTE, '59分钟前'],
  [23.9 * HOUR, '23小时前'],
  [25 * HOUR, '昨天'],
  [50 * HOUR, '03-05 21:00'],
  [80 * 24 * HOUR, '2023-12-18'],
])('%i ms ago is %s', (ago, text) => {
  expect(postInfoLine(Post.make({ postTime: String(now - ago) }), now)).toBe(text)
})

test.each([
  ['1700000000', 1_700_000_000_000],
  ['1700000000000', 1_700_000_000_000],
  // Without a zone it is China's time.
  ['2024/03/07 09:05:00', Date.UTC(2024, 2, 7, 1, 5)],
  ['2024-03-07T09:05:00Z', Date.UTC(2024, 2, 7, 9, 5)],
  ['2024-03-07', Date.UTC(2024, 2, 6, 16)],
  ['99999999999999999999', undefined],
  ['abc', undefined],
  ['', undefined],
])('the time %s', (text, time) => expect(parsePostTime(text)?.getTime()).toBe(time))

test('the lines of a post leave out what is not known', () => {
  const post = Post.make({ postTime: 'abc', readNum: 12, city: '杭州', age: 25, marriageStatus: 'Single' })
  expect([postInfoLine(post), postProfileLine(post), postTopicText(post)]).toEqual([
    '12人看过 · abc · 杭州',
    '25岁 · 单身',
    '',
  ])
  expect([postInfoLine(Post.make()), postProfileLine(Post.make({ jobName: '设计师' }))]).toEqual([
    '',
    '设计师',
  ])
  expect(postTopicText(Post.make({ group: PostGroupRef.make({ groupName: ' 今天吃什么 ' }) }))).toBe(
    '今天吃什么',
  )
  const times = [new Date(2024, 2, 7, 1), new Date(2024, 0, 1, 1)].map((time) => String(time.getTime()))
  expect([...times, ' gestern ', ''].map((time) => postDateLabel(time, now))).toEqual([
    '今天',
    '01\n01月',
    'gestern',
    '',
  ])
})

test.each([
  ['', 200, 200],
  ['a.jpg?w=0&h=300', 200, 200],
  ['a.jpg?h=300', 200, 200],
  ['a.jpg?w=1080&h=1920', 150, 200],
  ['a.jpg?w=1920&h=1080', 200, 150],
  ['a.jpg?w=600&h=600', 200, 200],
  ['a.jpg?w=120&h=120', 150, 150],
  ['a.jpg?w=160&h=180', 160, 180],
])('a single picture "%s"', (address, width, height) => {
  expect(singleMediaSize(address, 200)).toEqual({ width, height })
})

test.each([
  [2, 205, 100],
  [3, 310, 100],
  [4, 205, 205],
  [6, 310, 205],
])('%i pictures stand in cells of one size', (count, width, height) => {
  const picList = Array.from({ length: count }, () => PostPicture.make({ pic: 'a' }))
  expect(mediaSize(Post.make({ picList }), { screen: 390, column: 311 })).toEqual({ width, height })
})

test('the button to publish is out of the way while the user reads on', () => {
  const hiding = new ButtonHiding()
  const after = [20, 30, 25, 23, 400, 405, 393, 0].map((offset) => {
    hiding.scrolled(offset)
    return hiding.state
  })
  expect(after).toEqual([false, true, true, false, true, true, false, false])
})

test('the one player is free before the next page opens, and a chat quotes the post', async () => {
  const post = Post.make({ postId: 7, userId: 9, nickname: '小雨', videoUrl: 'a.mp4', videoCover: 'a.jpg' })
  void openPostDetail(post)
  await openChatWithPostQuote(post)
  await openChatWithPostQuote(Post.make({ postId: 8, userId: 9, content: '晚安' }))
  expect(steps).toMatchObject([
    'player freed',
    ['/dynamic-detail/7', post],
    [`/chat/9?nickname=${encodeURIComponent('小雨')}`, { quoteInfo: { postType: 'Video', pic: 'a.jpg' } }],
    ['/chat/9', { quoteInfo: { quoteType: 'Post', postId: 8, postType: 'Pic', pic: '', content: '晚安' } }],
  ])
})
