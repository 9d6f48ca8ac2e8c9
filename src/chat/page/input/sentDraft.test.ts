// Imported first: puts stand-ins in place of modules that the others load.
import '../../testChat'

import { expect, test } from 'vitest'
import { imManager } from '~/im/connection/IMManager'
import { conversationDraftOf } from '~/im/conversations/drafts'
import { logIn, openChat, PEER, settle, storedWith, world } from '../../testChat'
import { ChatPageActions } from '../ChatPageActions'
import { ChatInput } from './ChatInput'

/** The draft that is stored on the device. */
const kept = () => world.platform.boxes.disk.get('user_data')?.get(`Private-7-${PEER}`)

async function openPage() {
  const chat = await openChat()
  const input = new ChatInput(PEER)
  const close = input.open()
  input.dropSentDraft(chat.state.messages)
  const page = new ChatPageActions(chat, input, '', new AbortController().signal)
  const write = (text: string) => input.write({ text, start: text.length, end: text.length })
  return { chat, input, close, page, write }
}

/** Starts the app again and opens the chat. */
async function restart() {
  world.engine.restart()
  await logIn()
  return openPage()
}

test('a text that is sent stays the draft until the device has its message, whatever the page stores', async () => {
  const { input, close, page, write } = await openPage()
  const held = world.engine.hold('insert')
  write('你好')
  page.sendText()
  expect(input.state.text).toBe('')
  world.platform.lifecycle.emit('inactive', 'hidden')
  write('在吗')
  close()
  expect(conversationDraftOf(PEER), 'the first text stands in the chat').toBe('在吗')
  held.lose()
  // The message was not stored before the app ended.
  world.engine.store.deleteMessages(() => true)

  const again = await restart()
  expect(again.input.state.text).toBe('你好\n在吗')
})

test('a text that cannot be sent yet is stored at the tap', async () => {
  const { page, write } = await openPage()
  imManager.disconnect()
  write('你好')
  expect(page.sendText()).toBe(false)
  await settle(0)
  expect(kept()).toBe('你好')
})

test('a text that has grown too long by its last word, which is still open, is shown cut before it is sent', async () => {
  const { page, input } = await openPage()
  const text = `${'早'.repeat(58)}zhongguo`
  input.write({ text, start: text.length, end: text.length }, false)
  expect([page.sendText(), storedWith().length]).toEqual([false, 0])
  expect(input.state.text).toBe(`${'早'.repeat(58)}zh`)
  expect(page.sendText()).toBe(true)
})

test('a stored text leaves the draft, and one that the store refuses does so when it is sent', async () => {
  const { chat, page, write } = await openPage()
  write('一')
  page.sendText()
  await settle()
  expect(kept()).toBeUndefined()

  world.engine.fail('insert', 30001)
  world.engine.fail('send', 30003)
  write('二')
  page.sendText()
  await settle(1000)
  expect(kept()).toBe('二')
  expect(new ChatInput(PEER).state.text).toBe('')
  chat.resendMessage(chat.state.messages.at(-1)!)
  await settle()
  expect(kept()).toBeUndefined()
})

test.each(['', '吃了吗'])('what of a draft stands in the chat already is not offered again', async (rest) => {
  world.answers.set('sendMsg', () => new Promise(() => {}))
  const { page, write, input } = await openPage()
  const held = world.engine.hold('insert')
  for (const text of ['你好', '在吗']) {
    write(text)
    page.sendText()
  }
  write(rest)
  input.keepDraft()
  await settle()
  held.lose()
  expect([storedWith().length, kept()]).toEqual([2, `你好\n在吗${rest && `\n${rest}`}`])
  const again = await restart()
  expect(again.chat.state.messages.map(({ content }) => content)).toEqual(['你好', '在吗'])
  expect([again.input.state.text, conversationDraftOf(PEER)]).toEqual([rest, rest || null])
})

test('a text that was sent a second time is offered again when only the first stands in the chat', async () => {
  const { page, write } = await openPage()
  write('好的')
  page.sendText()
  await settle()
  const [first] = storedWith()
  const held = world.engine.hold('insert')
  write('好的')
  page.sendText()
  held.lose()
  // The second message was not stored before the app ended.
  world.engine.store.deleteMessages(({ uid }) => uid !== first?.uid)
  expect((await restart()).input.state.text).toBe('好的')
})

test('the input of an open chat loses its text when another window deletes the chat, and leaves no draft', async () => {
  const { input, close, write } = await openPage()
  write('你好')
  world.engine.onConversationChanged?.({ conversationType: 'private', targetId: PEER, clearedUntil: 0 })
  expect(input.state.text).toBe('')
  close()
  await settle(1000)
  expect([kept(), conversationDraftOf(PEER)]).toEqual([undefined, null])
})
