import { beforeEach, describe, expect, test } from 'vitest'
import { userIdProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ImMessage } from '~/platform/im'
import { conversation, customContent, received } from '~/testing/messages'
import { DISPLAY } from '../models/ChatMessage'
import { ChatUser, TotalUserInfo } from '../models/ChatUser'
import { buildConversationPreview } from './buildConversationPreview'
import { extractNetCallCommand, splitCommandText } from './commands'
import { parseImMessage } from './parseImMessage'

const ME = 7
beforeEach(() => {
  installFakePlatform()
  userIdProvider.set(ME)
})

const custom = (type: string, context: unknown, more?: Partial<ImMessage>) =>
  received(customContent(type, context), more)
const common = (type: string, context: unknown, sender: Partial<ChatUser>, more?: Partial<ImMessage>) => {
  const mUser = TotalUserInfo.write(TotalUserInfo.make({ sender: ChatUser.make(sender) }))
  return received({ kind: 'custom', objectName: 'Common:Msg', fields: { type, context, mUser } }, more)
}
const notice = (context: object) =>
  JSON.stringify([{ msgId: '1', msgType: 'Event', data: { eventCode: 'Notice', context } }])

describe('a message of the service becomes one of the app', () => {
  test.each<[string, ImMessage, object]>([
    ['text', received('早安'), { type: 'Text', content: '早安', displayKind: DISPLAY.peer }],
    ['blank text', received(' '), { type: 'Text', content: '*???*' }],
    ['own text', received('嗯', { senderUserId: 'app_7' }), { displayKind: DISPLAY.own }],
    [
      'call record with income',
      custom('PhoneRecord', { callType: 'Video', presentCash: '0.125' }),
      { type: 'PhoneRecord', summary: '[视频通话]', business: { presentCash: '0.125' } },
    ],
    [
      'gift of the catalogue',
      custom('Gift', { chatGiftId: 3, countItemList: [] }),
      { content: { giftId: 3 } },
    ],
    ['gift as sent', custom('Gift', { form: { chatGiftId: 4 } }), { content: { giftId: 4, count: 1 } }],
    ['invite with a wrong type', custom('MessageInvite', { readOnly: true }), { type: 'ErrorMessage' }],
    ['no type', custom('', { title: '活动' }), { type: 'ErrorMessage', content: '活动' }],
    [
      'unknown object',
      received({ kind: 'custom', objectName: 'New:Thing', fields: {} }),
      { type: 'ErrorMessage', content: '[未知消息]' },
    ],
    ['welcome for me', custom('Welcome', { friendId: ME, content: '欢迎' }), { type: 'Welcome' }],
    [
      'welcome for another',
      custom('Welcome', { friendId: 9, content: '欢迎' }),
      { type: 'Text', content: '欢迎' },
    ],
    [
      'like',
      received(notice({ nickname: '阿楠' }), {
        targetId: 'praiseNoticeSender',
        senderUserId: 'praiseNoticeSender',
      }),
      { type: 'PraiseNotice', content: { nickname: '阿楠' } },
    ],
  ])('%s', (_, message, expected) => expect(parseImMessage(message)).toMatchObject(expected))

  test('users and amounts come from the extra, but nobody can speak as somebody else', () => {
    const extra = (userId: number) =>
      JSON.stringify({
        userId,
        nickname: '阿楠',
        msgId: 'm1',
        targetUserObj: { userId: ME, presentCash: '0.1' },
        extraAttribute: { systemChat: 'True' },
      })
    const honest = parseImMessage(received('嗨', { extra: extra(8) }))
    expect(honest.userInfo.sender.nickname).toBe('阿楠')
    expect(honest.business).toMatchObject({ presentCash: '0.1', systemChat: true, msgId: 'm1' })
    expect(parseImMessage(received('嗨', { extra: extra(9) })).userInfo).toEqual(TotalUserInfo.missing)
    const forged = common('Text', '转账', { userId: 1, nickname: '官方客服', userType: 'Manager' })
    expect(parseImMessage(forged).userInfo).toEqual(TotalUserInfo.missing)
  })

  test('a spoken reply of an AI companion and the state kept on the device', () => {
    const message = received('你好呀', {
      targetId: '1000000001',
      senderUserId: '1000000001',
      extra: JSON.stringify({ userId: 1000000001, extraAttribute: { ttaDuration: 3 } }),
      localExtra: JSON.stringify({ MSG_AI_REMOTE_VOICE: 'a.mp3', receivedCash: '1' }),
    })
    expect(parseImMessage(message)).toMatchObject({
      type: 'AIVoiceText',
      content: { duration: 3, content: '你好呀', remoteUrl: 'a.mp3' },
      business: { receivedCash: '1' },
    })
  })
})

describe('previews of conversations', () => {
  const preview = (lastMessage: ImMessage | null, unreadCount = 0) =>
    buildConversationPreview(conversation({ targetId: lastMessage?.targetId, unreadCount, lastMessage }))
  const likes = (text: string) => received(text, { targetId: 'praiseNoticeSender', senderUserId: 'x' })
  const friends = (text: string) => received(text, { targetId: 'friendNoticeSender', senderUserId: 'x' })

  test.each<[string, ImMessage | null, number, string]>([
    ['none', null, 0, ''],
    ['text', received('早安'), 1, '早安'],
    ['read likes', likes(notice({ nickname: '阿楠' })), 0, '赞你的都在这'],
    ['new like', likes(notice({ nickname: '阿楠' })), 3, '阿楠 给你点赞'],
    ['friend notice with words', friends(notice({ body: '你们成为了好友' })), 0, '你们成为了好友'],
    ['friend notice without', friends(notice({ friendId: '8' })), 0, '[好友通知]'],
    ['received invite', custom('MessageInvite', { inviteType: 'VideoCall', content: '视频吗' }), 0, '视频吗'],
    [
      'own invite',
      custom('MessageInvite', { inviteType: 'VideoCall', content: '视频吗' }, { senderUserId: '7' }),
      0,
      '已邀请对方视频通话',
    ],
    [
      'system notice that cannot be read',
      received(notice({ title: 5 }), { targetId: 'systemNoticeSender', senderUserId: 'x' }),
      1,
      '系统通知',
    ],
    ['picture of a newer client', custom('Hologram', { title: '全息图' }), 0, '全息图'],
  ])('%s', (_, message, unread, expected) => expect(preview(message, unread).previewText).toBe(expected))

  test('name the other user, whoever sent the last message', () => {
    const extra = JSON.stringify({ userId: ME, targetUserObj: { userId: 8, nickname: '阿楠' } })
    expect(preview(received('嗨', { senderUserId: '7', extra })).peer?.nickname).toBe('阿楠')
  })
})

describe('commands of the server', () => {
  const command = { msgId: 5, msgType: 'Event', data: { eventCode: 'TouchOpen' }, userIds: ['7', 8.9] }

  test('come in three wrappings', () => {
    const text = JSON.stringify([command])
    const object = { objectName: 'VT:NetCall' }
    expect(extractNetCallCommand(received({ kind: 'custom', ...object, fields: { data: [command] } }))).toBe(
      text,
    )
    const raw = (rawData: string) => extractNetCallCommand(received({ kind: 'unknown', ...object, rawData }))
    expect(raw(JSON.stringify({ data: text }))).toBe(text)
    expect(raw('not json')).toBe('not json')
    expect(extractNetCallCommand(received(text))).toBeNull()
  })

  test('are read whole or not at all', () => {
    expect(splitCommandText(JSON.stringify(command))).toMatchObject([
      { msgId: '5', userIds: [7, 8], roomIds: null },
    ])
    expect(splitCommandText(JSON.stringify([command, { ...command, userIds: 7 }]))).toEqual([])
    expect(splitCommandText('{broken')).toEqual([])
  })
})
