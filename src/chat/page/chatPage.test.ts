import { expect, test, vi } from 'vitest'
import { touchActions } from '~/account/public'
import { CertificationToken, verificationApi } from '~/account/verification/verificationApi'
import { CHANGE_PORTRAIT_FIRST } from '~/account/verification/verifyFromChat'
import { sleep } from '~/core/signals'
import { takeSound } from '~/core/takeSound'
import * as ReturnGiftDialog from '~/gift/answer/ReturnGiftDialog'
import { eventBus } from '~/im/events/eventBus'
import { ChatGiftBean } from '~/im/messageTypes/giftMessage'
import { ChatInviteBean } from '~/im/messageTypes/inviteMessages'
import { ChatVoiceBean } from '~/im/messageTypes/mediaMessages'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { ChatUser } from '~/im/models/ChatUser'
import { IntimateBean } from '~/im/models/IntimateBean'
import { voicePlayer } from '~/media/voice/VoiceMessagePlayer'
import { pageStack } from '~/navigation/navigation'
import { addTouchActions } from '~/navigation/touchActions'
import { ApiError } from '~/net/ApiError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ImMessage } from '~/platform/im'
import { chatMessage, PEER, received } from '~/testing/messages'
import { soon } from '~/testing/soon'
import { openDialog } from '~/ui/dialogs/openDialog'
import { toastQueue } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { aiChatApi, chatApi } from '../chatApi'
import { Text2AudioResult } from '../models/MessageDetailModel'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import { ChatPageActions } from './ChatPageActions'
import { profileTags } from './ChatProfileCard'
import { chatSettingsPath, intimacyGauge } from './chatAppBarRules'
import { handleChatEffect } from './handleChatEffect'
import type { ChatInput } from './input/ChatInput'
import { makeMessageActions } from './makeMessageActions'
import { findNextReceivedVoiceMessage, playNextVoice } from './playNextVoice'

const shown = () => layers.shown().filter(({ leaving }) => !leaving)

test.each([
  [30, 100, 2],
  [0, 100, 1],
  [20, 100, 1],
  [209, 1000, 1],
  [21, 100, 2],
  [80, 100, 4],
  [81, 100, 5],
  [300, 100, 5],
  [30, 0, 1],
])('%i of %i is shown by gauge %i', (intimateNum, nextIntimateNum, step) => {
  const gauge = intimacyGauge(IntimateBean.make({ intimateNum, nextIntimateNum }))
  expect(gauge).toBe(`assets/json/level_intimate_private_${step}.json`)
})

test('the settings are told whose chat it is', () => {
  const peer = ChatUser.make({ nickname: ' 阿 树 ', headPic: '/a?b' })
  expect(chatSettingsPath('8', peer, 'x')).toBe(
    '/chat-setting/8?nickname=%E9%98%BF%20%E6%A0%91&avatarUrl=%2Fa%3Fb',
  )
  expect(chatSettingsPath('8', undefined, '阿')).toBe('/chat-setting/8?nickname=%E9%98%BF')
  expect(chatSettingsPath('8', ChatUser.make({}), 'x')).toBe('/chat-setting/8')
})

test('a profile has a tag for what is known', () => {
  expect(profileTags(ChatUser.make({ area: '杭州', age: 28, marriageStatus: 'Single' }))).toEqual([
    '杭州',
    '28岁',
    '单身',
  ])
  expect(profileTags(ChatUser.make({ marriageStatus: 'Married', professionName: '医生' }))).toEqual(['医生'])
})

test('voices that came and have not been heard follow each other', () => {
  const voice = (
    name: string,
    message: Partial<Pick<ImMessage, 'direction' | 'receivedStatus'>> = {},
  ): ChatMessage =>
    chatMessage({
      type: 'Audio',
      content: ChatVoiceBean.make({ localUrl: name && `local://${name}` }),
      sdkMessage: received('', message),
    })
  const list = [
    voice('old'),
    voice('played', { receivedStatus: 'listened' }),
    voice('own', { direction: 'send' }),
    voice('heard', { receivedStatus: 'listened' }),
    voice(''),
    voice('next'),
    voice('later'),
  ]
  expect(findNextReceivedVoiceMessage(list, 'local://played')).toBe(list[5])
  expect(findNextReceivedVoiceMessage(list, 'local://own')).toBe(list[5])
  expect(findNextReceivedVoiceMessage(list, 'local://later')).toBeUndefined()
  expect(findNextReceivedVoiceMessage(list, 'local://gone')).toBeUndefined()
})

test('a voice that sounds counts as heard, and so does the one that follows; one that is lost does not', async () => {
  const { audio } = installFakePlatform()
  const heard: string[] = []
  eventBus.subscribe('messageChanged', ({ target, change }) =>
    heard.push(`${target.uid} ${change.receivedStatus}`),
  )
  const [first, next] = ['1', '2'].map((uid) => {
    const content = ChatVoiceBean.make({ localUrl: `local://${uid}` })
    return chatMessage({ type: 'Audio', content, sdkMessage: received('', { uid }) })
  }) as [ChatMessage, ChatMessage]
  const chat = { state: { messages: [first, next] } } as unknown as ChatDetailNotifier

  const { onVoiceTap } = makeMessageActions({ chat } as ChatPageActions)
  audio.playError = new Error('The line is cut')
  onVoiceTap(first, 'local://1')
  await soon(() => expect(toastQueue.state?.item.message).toBe('这条语音无法播放'))
  expect(heard).toEqual([])
  audio.playError = null
  onVoiceTap(first, 'local://1')
  await soon(() => expect(heard).toEqual(['1 listened']))
  playNextVoice(chat, 'local://1')
  await soon(() => expect(heard).toEqual(['1 listened', '2 listened']))
  expect(audio.player).toMatchObject({ source: 'local://2', state: 'playing' })
})

addTouchActions(touchActions)
test.each([
  [{ inviteType: 'VideoCall' }, 'call'],
  [{ touchType: 'VoiceCall' }, 'call'],
  [{ inviteType: 'AdGift', touchType: 'VoiceCall' }, 'gifts'],
  [{ inviteType: 'RealHead' }, '/real-people-auth'],
  [
    { inviteType: 'Game', touchValue: 'https://games.example/?full=T' },
    '/webview?url=https%3A%2F%2Fgames.example%2F%3Ffull%3DT&title=',
  ],
  // An invitation from a stranger runs no script.
  [{ inviteType: 'Game', touchValue: 'javascript:alert(1)' }, undefined],
  [{ inviteType: 'toString' }, undefined],
])('the invitation %o leads to %s', async (invite, expected) => {
  const led: string[] = []
  vi.spyOn(verificationApi, 'getCertificationToken').mockResolvedValue(
    CertificationToken.make({ need: true }),
  )
  const push = vi.spyOn(pageStack, 'push').mockImplementation(async (path) => void led.push(path))
  const signal = new AbortController().signal
  const page = { signal, call: () => led.push('call'), openGiftPanel: () => led.push('gifts') }
  makeMessageActions(page as unknown as ChatPageActions).onInviteTap(ChatInviteBean.make(invite))
  await sleep(0)
  push.mockRestore()
  expect(led[0]).toBe(expected)
})

test.each(['RealHead', 'RealName'])(
  'the link %s opens its page once, however often it is tapped',
  async (type) => {
    vi.spyOn(verificationApi, 'getCertificationToken').mockResolvedValue(
      CertificationToken.make({ need: true }),
    )
    vi.spyOn(chatApi, 'checkRealName').mockResolvedValue(null)
    const push = vi.spyOn(pageStack, 'push').mockResolvedValue(undefined)
    const { onTipsTap } = makeMessageActions({ signal: new AbortController().signal } as ChatPageActions)
    onTipsTap(type, '')
    onTipsTap(type, '')
    await sleep(0)
    expect(push).toHaveBeenCalledOnce()
    // Not over a call that the user has taken while the service was asked.
    onTipsTap(type, '')
    layers.setPage('a call')
    await sleep(0)
    expect(push).toHaveBeenCalledOnce()
    layers.setPage(null)
  },
)

test('whoever has to change their portrait before a verification is asked to, until they leave the chat', async () => {
  const refusal = new ApiError(CHANGE_PORTRAIT_FIRST, '请先更换头像')
  vi.spyOn(verificationApi, 'getCertificationToken').mockRejectedValue(refusal)
  const owner = new AbortController()
  makeMessageActions({ signal: owner.signal } as ChatPageActions).onTipsTap('RealHead', '')
  await sleep(0)
  expect(shown()).toHaveLength(1)
  owner.abort()
  expect(shown()).toHaveLength(0)
})

test('messages that are refused at once for want of a verification bring one dialog', () => {
  const owner = new AbortController()
  const page = new ChatPageActions({} as ChatDetailNotifier, {} as ChatInput, '', owner.signal)
  const effect = { kind: 'sendError', error: new ApiError(1020, '请先认证_认证后可以聊天') } as const
  handleChatEffect(effect, page)
  handleChatEffect(effect, page)
  expect(shown()).toHaveLength(1)
  owner.abort()
})

test('what red packets are is told once no other dialog is open', async () => {
  const [owner, other] = [new AbortController(), new AbortController()]
  const page = new ChatPageActions({} as ChatDetailNotifier, {} as ChatInput, '', owner.signal)
  const top = vi.spyOn(pageStack, 'top', 'get').mockReturnValue({ path: '/chat/8' } as typeof pageStack.top)
  void openDialog(() => null, { label: '日历', signal: other.signal })
  handleChatEffect({ kind: 'showRedAttention' }, page)
  expect(shown()).toHaveLength(1)
  other.abort()
  expect(shown()).toHaveLength(0)
  await soon(() => expect(shown()).toHaveLength(1))
  owner.abort()
  top.mockRestore()
})

test('a gift is returned to the person in the chat, and a quoted post opens', async () => {
  const returned = vi.spyOn(ReturnGiftDialog, 'openReturnGiftDialog').mockResolvedValue()
  const push = vi.spyOn(pageStack, 'push').mockResolvedValue(undefined)
  const { onGiftTap, onQuoteTap } = makeMessageActions({ chat: { targetId: PEER } } as ChatPageActions)
  onGiftTap(ChatGiftBean.make({ giftId: 3 }))
  await soon(() => expect(returned.mock.calls).toEqual([[PEER, 3]]))
  onQuoteTap(chatMessage({ business: { quoteInfo: ChatQuoteInfo.make({ postId: 5 }) } }))
  expect(push.mock.lastCall?.[0]).toBe('/dynamic-detail/5')
})

test("a companion's text is spoken once, however often it is tapped", async () => {
  const spoken = vi
    .spyOn(aiChatApi, 'textToAudio')
    .mockResolvedValue(Text2AudioResult.make({ audioUrl: 'https://cdn.example/1.mp3' }))
  const played = vi.spyOn(voicePlayer, 'togglePlay').mockResolvedValue(true)
  const { signal } = new AbortController()
  const { onVoiceTap } = makeMessageActions({ signal, chat: { targetIdNumber: 5 } } as ChatPageActions)
  const message = chatMessage({ type: 'AIVoiceText', content: ChatVoiceBean.make({ content: '你好' }) })
  onVoiceTap(message, '')
  onVoiceTap(message, '')
  await sleep(0)
  expect(spoken).toHaveBeenCalledOnce()
  expect(played.mock.calls).toEqual([['https://cdn.example/1.mp3']])
})

test("a companion's voice that comes late is not heard over a message that the user records by then", async () => {
  vi.spyOn(aiChatApi, 'textToAudio').mockResolvedValue(Text2AudioResult.make({ audioUrl: '2.mp3' }))
  const played = vi.spyOn(voicePlayer, 'togglePlay').mockResolvedValue(true)
  const { signal } = new AbortController()
  const { onVoiceTap } = makeMessageActions({ signal, chat: { targetIdNumber: 5 } } as ChatPageActions)
  onVoiceTap(chatMessage({ type: 'AIVoiceText', content: ChatVoiceBean.make({ content: '晚安' }) }), '')
  const stopRecording = vi.fn()
  takeSound(stopRecording)
  await sleep(0)
  expect(played).not.toHaveBeenCalled()
  expect(stopRecording).not.toHaveBeenCalled()
})

test('an answer that the peer proposes is only put into the input', () => {
  const did: string[] = []
  const page = {
    chat: { isAiTarget: false },
    input: { insert: (text: string) => did.push(`insert ${text}`) },
    sendSuggestion: (text: string) => did.push(`send ${text}`),
  }
  const { onSuggestionTap } = makeMessageActions(page as unknown as ChatPageActions)
  for (const senderUserId of [PEER, 'system']) {
    onSuggestionTap(chatMessage({ sdkMessage: received('', { senderUserId }) }), '好')
  }
  expect(did).toEqual(['insert 好', 'send 好'])
})
