// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { userIdProvider, userTokenProvider } from '~/core/session'
import { Post, PostPicture } from '~/feed/models/Post'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { eventBus } from '~/im/events/eventBus'
import { StoryItem } from '~/media/story/StoryItem'
import { pageStack } from '~/navigation/navigation'
import { PersonalInfo } from '~/profile/home/PersonalInfo'
import { received } from '~/testing/messages'
import { personalInfo } from '~/testing/people'
import { stubSizes } from '~/testing/stubSizes'
import { answers, drawApp, open, tap } from './testPages'

const [ME, COMPANION, OWN_POST] = [7, 1_000_000_001, 6]

beforeEach(() => {
  userIdProvider.set(ME)
  userTokenProvider.set('t')
  answers.set('homePage', (body) => {
    const { userId } = body as { userId: string }
    return PersonalInfo.write(personalInfo(Number(userId), { picList: ['a.jpg', 'b.jpg'] }))
  })
  const picList = [PostPicture.make({ pic: 'c.jpg' })]
  answers.set('postDetail', (body) => {
    const { postId } = body as { postId: number }
    return { post: Post.write(Post.make({ postId, userId: postId === OWN_POST ? ME : 8, picList })) }
  })
  answers.set('audioInfo', () => StoryItem.write(StoryItem.make({ audioId: 3, authorId: 8 })))
  drawApp()
})

test.each([
  ['their home page', '/personal-home/8', ['更多', '举报'], 8],
  ['a photo of theirs', '/personal-home/8', ['照片2', '举报'], 8],
  ['their post', '/dynamic-detail/5', ['更多', '举报'], 8],
  ['a picture of their post', '/dynamic-detail/5', ['查看图片', '举报'], 8],
  ['a story of theirs', '/story-player/3', ['更多', '举报'], 8],
  ['the settings of the chat with them', '/chat-setting/8', ['举报'], 8],
  ['the chat with a companion', `/chat/${COMPANION}`, ['更多', '举报'], COMPANION],
])('who is bothered by somebody can report them at once from %s', async (_, location, taps, userId) => {
  await open(location)
  for (const name of taps) await tap(name)
  await waitFor(() => expect(pageStack.top?.path).toBe(`/report-submit/${userId}`))
})

test('who has begun a report, looks at the chat and taps 举报 there goes on with it: two would be filed', async () => {
  const report = await open('/report-submit/8')
  const detail = await screen.findByLabelText<HTMLTextAreaElement>('补充说明')
  fireEvent.change(detail, { target: { value: '让我转账' } })
  await act(async () => void pageStack.push('/chat/8'))
  await act(async () => void pageStack.push('/chat-setting/8'))
  await tap('举报')
  await waitFor(() => expect([pageStack.top, detail.value]).toEqual([report, '让我转账']))
})

test('a picture in a chat is reported as that of its sender, whomever the message names', async () => {
  stubSizes()
  await open('/chat/8')
  await screen.findByLabelText('消息')
  const picture = received({ kind: 'image', localPath: '', remoteUrl: 'd.jpg', thumbnail: '' })
  const extra = JSON.stringify({ userId: 9, nickname: '阿树' })
  act(() => void eventBus.publish('privateMessage', parseImMessage({ ...picture, extra })))
  for (const name of ['查看图片', '举报']) await tap(name)
  await waitFor(() => expect(pageStack.top?.path).toBe('/report-submit/8'))
})

test.each([
  [`/personal-home/${ME}`, '照片2', '2/2'],
  [`/dynamic-detail/${OWN_POST}`, '查看图片', '1/1'],
])('the own pictures offer no report: %s', async (location, picture, place) => {
  await open(location)
  await tap(picture)
  await screen.findByText(place)
  expect(screen.queryByRole('button', { name: '举报' })).toBeNull()
})
