import { expect, test } from 'vitest'
import { soon } from '~/testing/soon'
import { relations } from '../../service/people/relations'
import { startWithService } from './testApp'

// These tests are about everything in a chat but its messages, from the real start of the app against the local
// service.

const FRIEND = 10_001

const { service, app } = await startWithService('13800000002')

test('greetings are kept by the service, and used up by sending them', async () => {
  const { quickReplies } = await import('~/chat/quickReplies/QuickReplyNotifier')
  const { chatApi } = await import('~/chat/chatApi')
  const greetings = quickReplies()
  const left = (text: string) => greetings.state.own?.find(({ content }) => content === text)?.remainTimes
  const send = (content: string, replyId?: number) =>
    chatApi.sendMsg({ friendId: FRIEND, content, replyId, localMsgId: `${content} ${replyId}` })

  await greetings.load()
  expect(greetings.state.hot?.length).toBeGreaterThan(0)
  await greetings.add('一起去看海吗')
  await expect(greetings.add('一起去看海吗'), 'there already').rejects.toThrow()
  const before = left('一起去看海吗') ?? 0
  await send('一起去看海吗')
  await send('换了几个字', greetings.state.own?.at(-1)?.replyId)
  await greetings.load()
  expect(left('一起去看海吗')).toBe(before - 2)

  const shown = greetings.state.own
  service.faults.next('social/friend/quickReply/list', { code: 501 })
  await greetings.load()
  expect(greetings.state).toMatchObject({ isLoading: false, own: shown })
  service.faults.next('social/friend/quickReply/list', { code: 400, message: '招呼语维护中' })
  await greetings.delete(shown?.at(-1)?.replyId ?? 0)
  expect(greetings.state, 'after a change').toMatchObject({ own: null, error: { reason: '招呼语维护中' } })
  await greetings.load()
  expect(left('一起去看海吗')).toBeUndefined()
  // As long as the field allows.
  await greetings.add('🌊'.repeat(30))
})

test('an opened chat has been read: its messages leave the badge, which the others keep', async () => {
  const { conversationList } = await import('~/im/conversations/ConversationListNotifier')
  const { chatDetail } = await import('~/chat/state/chatDetail')
  const to = app.session.userIdProvider.state ?? 0
  const unread = () => conversationList().state.unreadTotal
  await conversationList().ensureLoaded(true)
  const before = unread()
  for (const from of [10_006, 10_007]) service.world.im.send({ from, to, content: '在吗' })
  await soon(() => expect(unread()).toBe(before + 2))
  const close = chatDetail('10006').subscribe(() => {})
  chatDetail('10006').comeIntoSight()
  await soon(() => expect(unread()).toBe(before + 1))
  close()
})

test('a text leaves the field with the tap that sends it: a second tap sends nothing', async () => {
  const { chatDetail } = await import('~/chat/state/chatDetail')
  const { ChatInput } = await import('~/chat/page/input/ChatInput')
  const { ChatPageActions } = await import('~/chat/page/ChatPageActions')
  const input = new ChatInput('10008')
  const page = new ChatPageActions(chatDetail('10008'), input, '', new AbortController().signal)
  const close = page.chat.subscribe(() => {})
  input.write({ text: '明天见', start: 3, end: 3 })
  expect([page.sendText(), page.sendText(), input.state.text]).toEqual([true, false, ''])
  await soon(() => expect(page.chat.state.messages.map(({ content }) => content)).toContain('明天见'))
  close()
})

test('somebody who is blocked in their chat is blocked on their home page, which nobody visits for it', async () => {
  const { setBlack } = await import('~/profile/public')
  const { userHomePages } = await import('~/profile/home/UserHomePageNotifier')
  const { chatApi } = await import('~/chat/chatApi')
  const asked = () => userHomePages().state.has(FRIEND)
  await setBlack(FRIEND, true)
  expect(asked()).toBe(false)
  expect((await chatApi.detail({ targetUserId: FRIEND })).blacklistSign).toBe(true)
  await userHomePages().load(FRIEND)
  expect(userHomePages().of(FRIEND).detail?.black).toBe(true)
  await setBlack(FRIEND, false)
  await soon(() => expect(userHomePages().of(FRIEND).detail?.black).toBe(false))
})

test('close friends see how they get on with their task, until it is done', async () => {
  const { cpTasks } = await import('~/chat/state/CpTasks')
  const { chatApi } = await import('~/chat/chatApi')
  relations(service.world).set(app.session.userIdProvider.state ?? 0, FRIEND, 1000)
  const counts: (number | undefined)[] = []
  cpTasks().subscribe(([first]) => counts.push(first?.task?.nowCount))
  const load = () => cpTasks().load(FRIEND, new AbortController().signal)
  await load()
  for (const content of ['一', '二', '三', '四']) {
    await chatApi.sendMsg({ friendId: FRIEND, content, localMsgId: content })
  }
  await soon(() => expect(counts).toEqual([0, 1, 2, undefined]))
  expect(await load()).toBeNull()
})

test('another chat takes the place of the one on top; a form below it stays, also above an earlier copy', async () => {
  const { openChat, switchChat } = await import('~/chat/public')
  const paths = () => app.pageStack.pages.map(({ path }) => path).join(' ')
  void openChat('8')
  void app.pageStack.push('/report-submit/8')
  void openChat('9')
  switchChat('10', '阿树')
  expect(paths()).toBe('/ /chat/8 /report-submit/8 /chat/10')
  switchChat('8', '')
  expect(paths()).toBe('/ /report-submit/8 /chat/8')
  app.pageStack.go('/')
})
