import { beforeEach, expect, test } from 'vitest'
import { userIdProvider } from '~/core/session'
import { type ChatMessage, DISPLAY } from '~/im/models/ChatMessage'
import { chatMessage, received } from '~/testing/messages'
import { MessageList } from './MessageList'
import { computeReplyDelays, markTimeHeaders } from './messageRules'

const ME = 7
const HOUR = 3_600_000
const START = 1_700_000_000_000
let last = 0

/** Makes a stored message that was sent so many ms after the start. */
function message(
  ms: number,
  { from = 8, type = 'Text', cash = '', failed = false, uid = `${++last}` } = {},
): ChatMessage {
  const mine = from === ME
  const sdkMessage = received('x', {
    uid,
    senderUserId: String(from),
    direction: mine ? 'send' : 'receive',
    sentStatus: failed ? 'failed' : 'sent',
    sentTime: START + ms,
  })
  const displayKind = mine ? DISPLAY.own : DISPLAY.peer
  return chatMessage({ type, displayKind, business: { presentCash: cash }, sdkMessage })
}

beforeEach(() => userIdProvider.set(ME))

test.each([
  ['two minutes apart', [0, 120_000], [true, false]],
  ['a moment more', [0, 120_001], [true, true]],
  ['followed by an older one', [0, 300_000, 200_000], [true, false, false]],
  ['the first, followed by an older one', [300_000, 200_000], [false, false]],
])('a time stands above messages: %s', (_, times, shown) => {
  const messages = times.map((ms) => message(ms))
  markTimeHeaders(messages)
  expect(messages.map(({ showTime }) => showTime)).toEqual(shown)
})

test('paid messages know how long they waited for an answer, on both sides', () => {
  const messages = [
    message(0, { cash: '0.1' }),
    message(HOUR, { cash: '0.1', type: 'Gift' }),
    message(2 * HOUR, { from: ME, cash: '0.2' }),
    message(3 * HOUR, { from: ME, failed: true }),
    message(4 * HOUR, { cash: '0.1', type: 'PhoneRecord' }),
    message(5 * HOUR, { cash: '0.1' }),
    message(6 * HOUR),
  ]
  computeReplyDelays(messages, ME)
  expect(messages.map(({ replyDelayMs }) => replyDelayMs / HOUR)).toEqual([2, 0, 0, 0, 0, 0, 0])
  expect(messages.map(({ peerReplyDelayMs }) => peerReplyDelayMs / HOUR)).toEqual([0, 0, 3, 0, 0, 0, 0])
})

test('a list settled change by change is the one settled at once', () => {
  let seed = 42
  const random = () => {
    seed = (seed * 16807) % 2147483647
    return seed / 2147483647
  }
  let ms = 0
  const all = Array.from({ length: 400 }, () => {
    ms += random() * 240_000
    return message(Math.floor(ms), {
      from: random() < 0.4 ? ME : 8,
      cash: random() < 0.5 ? '0.1' : '',
      type: random() < 0.8 ? 'Text' : 'PhoneRecord',
    })
  })
  const list = new MessageList()
  list.add(all.slice(250, 270))
  for (const one of all.slice(270)) list.add([one])
  for (let end = 250; end > 0; end -= 25) list.add(all.slice(end - 25, end + 1))
  const whole = [...list.all]
  markTimeHeaders(whole)
  computeReplyDelays(whole, ME)
  expect(whole.map(({ localId }) => localId)).toEqual(all.map(({ localId }) => localId))
  // The rules had nothing to change, so every message is still the same object.
  expect(whole.every((one, i) => one === list.all[i])).toBe(true)
})

test('each message stands once, at its time, however it comes', () => {
  const list = new MessageList()
  const [first, second, third] = [message(0), message(1000, { from: ME }), message(2000)]
  expect(list.add([third])).toBe(1)
  expect(list.add([third, first, second])).toBe(2)
  expect(list.all.map(({ localId }) => localId)).toEqual([first, second, third].map(({ localId }) => localId))
  // A message that is sent again becomes the newest.
  list.replace(message(3000, { from: ME, uid: second.localId }))
  expect(list.all.map(({ localId }) => localId)).toEqual([first, third, second].map(({ localId }) => localId))
  expect(list.add([second])).toBe(0)
})
