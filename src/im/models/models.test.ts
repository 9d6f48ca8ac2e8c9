import { describe, expect, test } from 'vitest'
import { ChatGiftBean } from '../messageTypes/giftMessage'
import { ChatInviteBean } from '../messageTypes/inviteMessages'
import { isAiRobotUserId } from '../userIds'
import { ChatBusinessInfo, mergeBusinessInfo } from './ChatBusinessInfo'
import { ChatHomeInfo } from './ChatHomeInfo'
import { ChatUser, mergeChatUser } from './ChatUser'
import { parseSegments } from './parseSegments'
import { chatUserFromRoomExtra, RoomUserChatExtra } from './RoomUserChatExtra'
import { TplBean } from './TplBean'

const tpl = (textTpl: string, textParams: Record<string, string> = {}, textStyles: object[] = []) =>
  parseSegments(TplBean.make({ textTpl, textParams, textStyles: JSON.stringify(textStyles) }))

describe('template texts', () => {
  test('placeholders become styled, tappable texts', () => {
    const words = { touchText0: '付费关系', '${touchText1}': '充值', touchText2: '做任务' }
    const style = (name: string, touchType: string) => ({ el: `\${${name}}`, color: '#5FAFF8', touchType })
    const result = tpl(
      '金币/条消息,点击右上角查看${touchText0}。立即${touchText1}继续聊天或${touchText2}领金币。',
      words,
      [
        style('touchText0', 'ChargeRelation'),
        style('touchText1', 'Recharge'),
        style('touchText2', 'TaskCenter'),
      ],
    )
    expect(result.segments.map(({ text, touchType }) => [text, touchType])).toEqual([
      ['金币/条消息,点击右上角查看', ''],
      ['付费关系', 'ChargeRelation'],
      ['。立即', ''],
      ['充值', 'Recharge'],
      ['继续聊天或', ''],
      ['做任务', 'TaskCenter'],
      ['领金币。', ''],
    ])
    expect(result.realTxt).toBe('金币/条消息,点击右上角查看付费关系。立即充值继续聊天或做任务领金币。')
    expect(parseSegments(result)).toBe(result)
  })

  test('emoji codes become pictures, unknown ones stay', () => {
    const result = tpl('早安[微笑][没有这个]')
    expect(result.segments.map((segment) => segment.imageValue || segment.text)).toEqual([
      '早安',
      'assets/images/emoji/weixiao.png',
      '[没有这个]',
    ])
    expect(result.realTxt).toBe('早安[没有这个]')
  })

  test.each([
    ['0', ['等级 的人']],
    ['12', ['等级 ', '12', ' 的人']],
  ])('a level badge of level %s', (level, expected) => {
    const badge = [{ el: '${levelValue}', styleType: 'img', source: 'local', preffix: 'user-level' }]
    const { segments } = tpl('等级${levelValue}的人', { levelValue: level }, badge)
    expect(segments.map((segment) => segment.imageValue || segment.text)).toEqual(expected)
  })

  test('a value that looks like a placeholder garbles nothing', () => {
    const result = tpl('${name}送给你${gift}', { name: '${gift}', gift: '玫瑰' })
    expect(result.realTxt).toBe('${gift}送给你玫瑰')
  })

  test('broken styles are no failure', () => {
    expect(parseSegments(TplBean.make({ textTpl: ' 你好 ', textStyles: '{broken' })).realTxt).toBe('你好')
  })
})

test('what is newly known of a user keeps what came empty', () => {
  const cached = ChatUser.make({ userId: 1, age: 24, sex: 'Female', headPic: 'a.jpg', userType: 'AIRobot' })
  const merged = mergeChatUser(cached, ChatUser.make({ userId: 1, nickname: '小满' }))
  expect(merged).toMatchObject({ age: 24, sex: 'Female', userType: 'AIRobot', nickname: '小满', headPic: '' })
})

test('what the service adds to a message is joined field by field', () => {
  const base = ChatBusinessInfo.make({ presentCash: '0.5', freeChatUp: true, msgId: '1' })
  const joined = mergeBusinessInfo(base, ChatBusinessInfo.make({ receivedCash: '0.2', msgId: '2' }))
  expect(joined).toMatchObject({ presentCash: '0.5', receivedCash: '0.2', freeChatUp: true, msgId: '2' })
})

test.each([
  ['1000000000', true],
  ['1100000000', true],
  ['999999999', false],
  ['1100000001', false],
  ['abc', false],
  ['', false],
])('is %j the id of an AI companion: %j', (id, expected) => expect(isAiRobotUserId(id)).toBe(expected))

test('readers fail on a wrong type where the service promises one, and only there', () => {
  expect(() => ChatHomeInfo.read({ visitCnt: '3' })).toThrow('ChatHomeInfo.visitCnt')
  expect(ChatHomeInfo.read({ callMark: '1' }).callMark).toBe(true)
  expect(() => ChatInviteBean.read({ readOnly: true })).toThrow()
  expect(ChatGiftBean.read({ giftId: '12' })).toMatchObject({ giftId: 12, count: 1 })
  expect(RoomUserChatExtra.read({}).anchorLevel).toBe(-1)
  expect(RoomUserChatExtra.read({ anchorLevel: 'x' }).anchorLevel).toBe(0)
  expect(chatUserFromRoomExtra(RoomUserChatExtra.read({ nickname: '好\ud83d' })).nickname).toBe('好\ufffd')
})
