import { describe, expect, test } from 'vitest'
import { ChatCallRecordBean } from '~/im/messageTypes/callRecordMessage'
import { ChatInviteBean } from '~/im/messageTypes/inviteMessages'
import { type ChatMessage, DISPLAY } from '~/im/models/ChatMessage'
import { ChatUser, MsgStyle, TotalUserInfo } from '~/im/models/ChatUser'
import { chatMessage, received } from '~/testing/messages'
import { resultPicture } from './AnimatedEmojiView'
import { bubbleSecondaryColor, bubbleTextColor, parseStyleColor } from './bubbleLook'
import { callRecordText } from './callRecordText'
import { canReturnGift } from './GiftBubble'
import { sentInviteText } from './InviteView'
import { type IncomeLabel, incomeLabel } from './incomeLabel'
import { messageViewOf } from './messageViews'
import { voiceSpacer } from './VoiceBubble'

const HOUR = 3_600_000
const NOW = 1_700_000_000_000

type Given = Parameters<typeof chatMessage>[0] & {
  /** The hours since the message was sent. */
  age?: number
}
const message = ({ age = 0, ...given }: Given): ChatMessage =>
  chatMessage({ sdkMessage: received('', { sentTime: NOW - age * HOUR }), ...given })
const own = (given: Given) => message({ displayKind: DISPLAY.own, ...given })

const lineOf = (label: IncomeLabel | null) =>
  label &&
  `${label.before}<${label.icon === 'redPacket' ? '红包' : '卡'}>${label.amount}${label.discount}${label.after}`

const call = ChatCallRecordBean.make({ presentCash: '2.4', discountName: '优惠' })
const paid = { presentCash: '1' }
test.each<[string, ChatMessage, string | null]>([
  ['nothing earned', message({}), null],
  ['earned', message({ business: paid }), '<红包> +1元'],
  ['a chat-up card', message({ business: { ...paid, freeChatUp: true } }), '<卡> 搭讪卡'],
  ['an own message that earned', own({ business: { receivedCash: '0.5' }, age: 99 }), '<红包>+0.5元'],
  ['unanswered for 23 hours', own({ business: paid, age: 23 }), null],
  ['unanswered for 25 hours', own({ business: paid, age: 25 }), '超过24小时未回复，<红包> 1元已退回'],
  [
    'with its own word',
    own({ business: { ...paid, expiredText: '过期' }, age: 25 }),
    '超过24小时未回复，<红包> 1元已过期',
  ],
  ['answered in an hour, days ago', own({ business: paid, age: 99, peerReplyDelayMs: HOUR }), null],
  [
    'answered too late',
    own({ business: paid, age: 99, peerReplyDelayMs: 24 * HOUR + 1 }),
    '超过24小时未回复，<红包> 1元已退回',
  ],
  ['never sent', own({ business: paid }), null],
  ['a gift is not given back', own({ type: 'Gift', business: paid, age: 99 }), null],
  ['nothing was paid', own({ business: { presentCash: '0' }, age: 99 }), null],
  ['a call', own({ type: 'PhoneRecord', content: call }), '<红包> +2.4元 (优惠)'],
  ['a call without income', message({ type: 'PhoneRecord', content: ChatCallRecordBean.make({}) }), null],
])('the income of a message: %s', (_, given, expected) => {
  expect(lineOf(incomeLabel(given, NOW))).toBe(expected)
})

test.each([
  ['CONMMUNICATION_FINISH', 'Video', 125, '视频时长 02:05', '视频时长 02:05'],
  ['CONMMUNICATION_FINISH', 'Voice', 7503, '通话时长 125:03', '通话时长 125:03'],
  ['CANCEL', 'Video', 0, '已取消', '对方已取消'],
  ['RECEIVE_BUSY', 'Video', 0, '对方忙', '对方忙'],
  ['', 'Voice', 0, '已取消', '已取消'],
  ['toString', 'Voice', 61, '通话时长 01:01', '通话时长 01:01'],
])('a call that ended with %j (%s, %i s)', (type, callType, duration, mine, theirs) => {
  const record = ChatCallRecordBean.make({ type, callType, duration })
  expect([callRecordText(record, true), callRecordText(record, false)]).toEqual([mine, theirs])
})

test.each<[Partial<ChatInviteBean>, string]>([
  [{ touchType: 'VoiceCall' }, '已邀请对方语音通话'],
  [{ inviteType: 'Other', content: ' ', title: ' 一起玩 ' }, '一起玩'],
])('who sends the invitation %j reads %s', (invite, expected) =>
  expect(sentInviteText(ChatInviteBean.make(invite))).toBe(expected),
)

describe('the look of a bubble', () => {
  test.each([
    ['#FF0000', '#FF0000'],
    [' 0x80FF0000 ', '#FF000080'],
    ['#F00', null],
    ['##FF0000', null],
    ['red;}', null],
    [undefined, null],
  ])('the style colour %j', (text, expected) => expect(parseStyleColor(text)).toBe(expected))

  test('colours of a style, and without one', () => {
    const bubbleStyle = MsgStyle.make({ textColor: '#102030' })
    expect([bubbleTextColor(own({ bubbleStyle })), bubbleSecondaryColor(own({ bubbleStyle }))]).toEqual([
      '#102030',
      '#102030b8',
    ])
    expect([bubbleTextColor(own({})), bubbleTextColor(message({}))]).toEqual(['#ffffff', '#333333'])
  })

  test.each([
    ['Text', '你好', true],
    ['Text', '[微笑][赞]', false],
    ['Pic', null, false],
    ['Gift', null, true],
  ])('%s %j has a frame: %j', (type, content, framed) =>
    expect(!messageViewOf(type).isFrameless?.(message({ type, content }))).toBe(framed),
  )

  test.each([
    [-5, 0],
    [0, 0],
    [12, 40],
    [36, 120],
    [600, 120],
  ])('a voice of %i s is longer by %i px', (seconds, width) => expect(voiceSpacer(seconds)).toBe(width))
})

test.each([
  ['[骰子]', '4', 'shaizi_4'],
  ['[骰子]', '9', 'icon_shaizi'],
  ['[骰子]', '', null],
  ['[猜拳]', 'paper', 'pic_guessing_paper'],
  ['[猜拳]', '../x', 'icon_caiquan'],
  ['[爱心]', '1', null],
])('%s thrown with %j', (name, result, file) =>
  expect(resultPicture(name, result)).toBe(file && `assets/images/emoji/${file}.png`),
)

test.each([
  ['Male', 'Female', true],
  ['male', 'Unknow', false],
  ['Female', '', false],
  ['Male', 'Male', false],
])('a gift from %s to %s can be returned: %j', (sex, other, expected) => {
  const sender = ChatUser.make({ sex })
  const userInfo = TotalUserInfo.make({ sender, receiver: ChatUser.make({ sex: other }) })
  expect(canReturnGift(message({ userInfo }))).toBe(expected)
  expect(canReturnGift(own({ userInfo }))).toBe(false)
})
