import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userIdProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { toastQueue } from '~/ui/feedback/toast'
import { ChatInput } from './ChatInput'
import { cutToLength, deleteBackward, type Edited, insertText } from './editText'

const at = (text: string, start = text.length, end = start): Edited => ({ text, start, end })
const a = (count: number) => 'a'.repeat(count)

test.each([
  ['fits', at(a(60), 3), at(a(60), 3)],
  ['is too long', at(a(61), 3), at(a(60))],
  ['would split a character', at(`${a(59)}😀`), at(a(59))],
  ['would split a family', at(`${a(58)}👨‍👩‍👧`), at(a(58))],
  ['ends with a whole character', at(`${a(58)}😀b`), at(`${a(58)}😀`)],
])('a text that %s', (_, given, cut) => expect(cutToLength(given)).toEqual(cut))

test('an emoji goes to the cursor, and only when it fits', () => {
  expect(insertText(at('你好', 1), '[微笑]')).toEqual(at('你[微笑]好', 5))
  expect(insertText(at('你好吗', 1, 3), '[色]')).toEqual(at('你[色]'))
  expect(insertText(at(a(56)), '[微笑]')).toEqual(at(`${a(56)}[微笑]`))
  expect(insertText(at(a(57)), '[微笑]')).toEqual(at(a(57)))
})

test.each([
  ['a family', at('早👨‍👩‍👧安', 9), at('早安', 1)],
  ['the selection', at('早上好', 1, 3), at('早')],
  ['nothing before the start', at('早', 0), at('早', 0)],
])('delete takes %s', (_, given, left) => expect(deleteBackward(given)).toEqual(left))

let phone: FakePlatform
const key = 'Private-7-8'
const stored = () => KeyValueStore.current.readString(key)
const refreshed = vi.fn()

beforeEach(async () => {
  vi.useFakeTimers()
  phone = installFakePlatform({ boxes: { user_data: { user_id: 7 } } })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  userIdProvider.set(7)
  vi.spyOn(conversationList(), 'refreshConversation').mockImplementation(async (id) => refreshed(id))
  refreshed.mockReset()
})
afterEach(() => vi.useRealTimers())

async function reopen(change: (input: ChatInput) => unknown) {
  // React may make an input that it throws away.
  new ChatInput('8')
  const input = new ChatInput('8')
  const close = input.open()
  change(input)
  close()
  await vi.advanceTimersByTimeAsync(1000)
}

test('the chat comes back to what was begun, and its row tells of changes', async () => {
  await reopen((input) => input.write(at('等一下')))
  expect(stored()).toBe('等一下')
  expect(refreshed).toHaveBeenCalledTimes(1)

  await reopen((input) => expect(input.state).toMatchObject({ text: '等一下', start: 3, end: 3 }))
  expect(stored()).toBe('等一下')
  expect(refreshed).toHaveBeenCalledTimes(1)

  await reopen((input) => input.write(at('  ')))
  expect(stored()).toBeNull()
  expect(refreshed).toHaveBeenCalledTimes(2)
})

test('an app that is killed has kept the text; one that was sent is gone', async () => {
  const input = new ChatInput('8')
  const close = input.open()
  input.write(at('说到一半'))
  phone.lifecycle.emit('inactive', 'hidden')
  expect(stored()).toBe('说到一半')
  input.write(at('说到一半就'))
  await vi.advanceTimersByTimeAsync(500)
  expect(stored()).toBe('说到一半就')
  input.write(at('说到一半就换了手机'))
  await moments.loginLost.run()
  expect(stored()).toBe('说到一半就换了手机')
  input.clear()
  expect(stored()).toBeNull()
  close()
})

test('a long text that is pasted loses its end, and the user reads so', () => {
  const input = new ChatInput('8')
  input.write(at(a(70)))
  input.write(at(a(61)))
  expect(input.state.text).toBe(a(60))
  expect(toastQueue.state?.item.message).toBe('最多输入60个字')
  vi.advanceTimersByTime(3000)
  expect(toastQueue.state).toBeNull()
})

test('after a logout a draft belongs to nobody', async () => {
  await reopen((input) => {
    input.write(at('秘密'))
    userScope.end()
    userIdProvider.set(null)
    void KeyValueStore.current.remove('user_id')
  })
  expect(stored()).toBeNull()
  expect(KeyValueStore.current.readString('Private-0-8')).toBeNull()
})

test('the panel, the keyboard and the voice take turns', () => {
  const input = new ChatInput('8')
  const now = () => [input.state.panel, input.state.voiceMode]
  input.toggleEmoji()
  expect(now()).toEqual(['emoji', false])
  input.toggleVoice()
  expect(now()).toEqual(['none', true])
  input.toggleEmoji()
  expect(now()).toEqual(['emoji', false])
  expect([input.closePanel(), input.closePanel()]).toEqual([true, false])
  input.toggleEmoji()
  input.toggleEmoji()
  expect(now()).toEqual(['none', false])
})
