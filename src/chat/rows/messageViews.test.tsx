// @vitest-environment happy-dom

import { act, render } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { userIdProvider } from '~/core/session'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { animationMark } from '~/im/localExtra'
import { type MessageTypeName, messageTypeOf } from '~/im/messageTypes/messageTypes'
import { samples } from '~/im/messageTypes/testMessages'
import { MsgStyle } from '~/im/models/ChatUser'
import { TplBean } from '~/im/models/TplBean'
import { pageStack } from '~/navigation/navigation'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ImMessage } from '~/platform/im'
import { chatMessage, customContent, received } from '~/testing/messages'
import { speech } from '~/ui/feedback/say'
import { aiChatApi } from '../chatApi'
import type { ChatPageActions } from '../page/ChatPageActions'
import { makeMessageActions } from '../page/makeMessageActions'
import { notices } from '../prompts/notices'
import { CallRecordBubble } from './CallRecordBubble'
import { ChatMessageItem } from './ChatMessageItem'
import type { RowActions } from './MessageActions'

beforeEach(() => {
  installFakePlatform()
  userIdProvider.set(7)
})

/** The words of each type of message in the chat; in brackets for types without a view of their own. */
const seen: { readonly [Name in MessageTypeName]: string } = {
  Text: '早安',
  Pic: '',
  Audio: '3″',
  AIVoiceText: '3″你好呀',
  Gift: '收到礼物玫瑰x9',
  Expression_Animation: '',
  Expression_Image: '',
  PhoneRecord: '视频时长 01:05',
  MessageInvite: '视频吗去视频',
  FamilyInvite: '[家族邀请]',
  RedPacketRainInvite: '[红包雨邀请]',
  Dynamic: '分享动态海边',
  SendRoom: '来玩',
  SystemMessage: '去认证',
  IntimateAttention: '亲密度 +5',
  RedPacket: '红包来了',
  RecallMessage: '对方撤回了一条消息',
  AIChatTips: '试试这样回在吗',
  Welcome: '欢迎你',
  JoinFamily: '我来了',
  SystemNotice: '公告',
  FriendNotice: '[好友通知]',
  PraiseNotice: '[点赞通知]',
  CommentNotice: '[评论通知]',
  ErrorMessage: '[未知消息]',
}

const actions = { onAnimationPlayed() {} } as unknown as RowActions
const people = { ownHeadPic: '', peerHeadPic: '', ownCpBadge: '', peerCpBadge: '' }

const mine = { senderUserId: '7', direction: 'send' } as const

function draw(type: string, context: unknown, fields: Partial<ImMessage> = {}) {
  const message = received(customContent(type, context), fields)
  const { container } = render(
    <ChatMessageItem message={parseImMessage(message)} people={people} actions={actions} />,
  )
  return container.textContent
}

test.each(Object.keys(seen) as MessageTypeName[])('%s', (type) => {
  expect(draw(type, messageTypeOf(type)?.write(samples[type][0]))).toBe(seen[type])
})

test('what nobody can read, and own invitations', () => {
  expect(draw('Gift', { giftInfo: 5 })).toBe('[暂不支持的消息]')
  expect(draw('Hologram', { title: '全息图' })).toBe('全息图')
  const [invitation] = samples.MessageInvite
  expect(draw('MessageInvite', invitation, mine)).toBe('已邀请对方视频通话')
  expect(draw('MessageInvite', invitation, { ...mine, sentStatus: 'failed' })).toBe('邀请发送失败')
})

test('dice and finger guesses are called by what was thrown once they have rolled', async () => {
  vi.useFakeTimers()
  const nameOf = (name: string, result: string, sender = {}) => {
    const content = customContent('Expression_Animation', { name, result })
    const message = parseImMessage(received(content, sender))
    const row = render(<ChatMessageItem message={message} people={people} actions={actions} />)
    return () => row.container.querySelector('img[alt]:not([alt=""])')?.getAttribute('alt')
  }
  const hands = ['rock', 'paper', 'scissors'].map((hand) => nameOf('[猜拳]', hand))
  const names = [nameOf('[骰子]', '4', mine), ...hands]
  expect(names.map((name) => name())).toEqual(['[骰子]', '[猜拳]', '[猜拳]', '[猜拳]'])
  await act(() => vi.advanceTimersByTimeAsync(3000))
  expect(names.map((name) => name())).toEqual(['骰子 4点', '猜拳 石头', '猜拳 布', '猜拳 剪刀'])
  // Nobody else tells users of their own throw.
  expect(speech.state.map(({ text }) => text)).toEqual(['骰子 4点'])
  vi.useRealTimers()
})

test('a dice that is sent again rolls again', () => {
  const content = customContent('Expression_Animation', { name: '[骰子]', result: '4' })
  const dice = (hasRolled: boolean) => {
    const localExtra = JSON.stringify(animationMark(hasRolled))
    const message = parseImMessage(received(content, { ...mine, uid: 'u', localExtra }))
    return <ChatMessageItem message={message} people={people} actions={actions} />
  }
  const { rerender, queryByAltText } = render(dice(true))
  expect(queryByAltText('骰子 4点')).not.toBeNull()
  rerender(dice(false))
  expect(queryByAltText('[骰子]')).not.toBeNull()
})

test("a notice's action holds for its whole text", () => {
  const tapped: string[] = []
  const listening = { ...actions, onTipsTap: (touchType: string) => tapped.push(touchType) } as RowActions
  const notice = customContent('SystemMessage', TplBean.write(notices.peerNotVerified()))
  const message = received(notice, mine)
  const { getByRole } = render(
    <ChatMessageItem message={parseImMessage(message)} people={people} actions={listening} />,
  )
  getByRole('button', { name: /^对方未完成.*邀请对方认证$/ }).click()
  expect(tapped).toEqual(['InviteRealHead'])
})

test("a companion's voice moves its waves while the service still speaks it", async () => {
  vi.spyOn(aiChatApi, 'textToAudio').mockReturnValue(new Promise(() => {}))
  const page = { chat: { targetIdNumber: 5 }, signal: new AbortController().signal }
  const listening = makeMessageActions(page as ChatPageActions) as RowActions
  const voice = parseImMessage(received(customContent('AIVoiceText', { content: '你好呀' })))
  const { getByText, getByAltText } = render(
    <ChatMessageItem message={voice} people={people} actions={listening} />,
  )
  await act(async () => getByText('你好呀').click())
  getByAltText('正在播放')
})

test('a double tap on a proposed answer sends that one alone', async () => {
  const onSuggestionTap = vi.fn()
  const card = customContent('AIChatTips', { tips1: '在吗', tips2: '晚安' })
  const listening = { ...actions, onSuggestionTap }
  const { getByText } = render(
    <ChatMessageItem message={parseImMessage(received(card))} people={people} actions={listening} />,
  )
  await act(async () => getByText('在吗').click())
  await act(async () => getByText('晚安').click())
  expect(onSuggestionTap.mock.calls.map(([, text]) => text)).toEqual(['在吗'])
})

test('the red packet under a message leads to what the two pay each other, as the chat promises', () => {
  const onTipsTap = vi.fn()
  const message = chatMessage({ business: { presentCash: '0.05' } })
  const { getByRole } = render(
    <ChatMessageItem message={message} people={people} actions={{ ...actions, onTipsTap }} />,
  )
  getByRole('button', { name: '+0.05元' }).click()
  expect(onTipsTap.mock.calls).toEqual([['ChargeRelation', message.sdkMessage.targetId]])
})

test('a portrait leads to whose message it is, and a shared post to the post', () => {
  const tapped: string[] = []
  const listening = {
    onPeerAvatarTap: () => tapped.push('peer'),
    onOwnAvatarTap: () => tapped.push('own'),
  } as unknown as RowActions
  vi.spyOn(pageStack, 'push').mockImplementation(async (location) => void tapped.push(location))
  const post = customContent('Dynamic', samples.Dynamic[0])
  for (const message of [received('早'), received('早', mine), received(post)]) {
    const { getByRole, unmount } = render(
      <ChatMessageItem message={parseImMessage(message)} people={people} actions={listening} />,
    )
    getByRole('button').click()
    unmount()
  }
  expect(tapped).toEqual(['peer', 'own', '/dynamic-detail/7'])
})

test('beside an own message stands what has become of it, and one that was not sent can be sent again', () => {
  const tapped: string[] = []
  const listening = { ...actions, onResendTap: ({ type }: { type: string }) => tapped.push(type) }
  const markOf = (sentStatus: 'sending' | 'sent' | 'failed') => {
    const own = { ...mine, sentStatus }
    const message = parseImMessage(received('在吗', own))
    const row = render(
      <ChatMessageItem message={message} people={people} actions={listening as unknown as RowActions} />,
    )
    const mark = row.queryByLabelText(/^发送/)
    mark?.click()
    row.unmount()
    return mark && [mark.getAttribute('aria-label'), mark.textContent]
  }
  expect([markOf('sending'), markOf('sent'), tapped]).toEqual([['发送中', ''], null, []])
  // On a line that only hangs the sign's picture neither comes nor fails.
  expect([markOf('failed'), tapped]).toEqual([['发送失败，点击重发', '!'], ['Text']])
})

test('the colours of a chosen bubble wait for its picture', () => {
  const extra = JSON.stringify({ extraAttribute: { chatBubble: { bg: 'warm', textColor: '#FFFFFF' } } })
  const message = parseImMessage(received('早安', { extra }))
  expect(message.bubbleStyle?.textColor).toBe('#FFFFFF')
  const { getByText } = render(<ChatMessageItem message={message} people={people} actions={actions} />)
  expect(getByText('早安').style.color).toBe('#333333')
})

test.each([
  [undefined, /icon_phone_voice\.png/],
  ['White', /icon_phone_voice_white\.png/],
])('the icon of a call that came, in a bubble whose icons are %s', (iconType, expected) => {
  const call = messageTypeOf('PhoneRecord')?.write({ ...samples.PhoneRecord[0], callType: 'Voice' })
  const message = parseImMessage(received(customContent('PhoneRecord', call)))
  const bubbleStyle = iconType ? MsgStyle.make({ iconType }) : null
  const { container } = render(<CallRecordBubble message={{ ...message, bubbleStyle }} />)
  expect(container.querySelector('img')?.src).toMatch(expected)
})
