import { beforeEach, expect, test } from 'vitest'
import { userIdProvider } from '~/core/session'
import { ChatBusinessInfo } from '~/im/models/ChatBusinessInfo'
import { type ChatMessage, DISPLAY, makeChatMessage } from '~/im/models/ChatMessage'
import { imMessage } from '~/platform/imMessages'
import { MessageList } from './MessageList'
import { computeReplyDelays, markTimeHeaders } from './messageRules'

const ME = 7
const HOUR = 3_600_000
const START = 1_700_000_000_000
let lastId = 0

/** A stored message, so many ms after the start. */
function message(
  ms: number,
  { from = 8, type = 'Text', cash = '', failed = false, id = ++lastId } = {},
): ChatMessage {
  const mine = from === ME
  const sdkMessage = imMessage({
    id,
    targetId: '8',
    senderUserId: String(from),
    direction: mine ? 'send' : 'receive',
    sentStatus: failed ? 'failed' : 'sent',
    sentTime: START + ms,
    content: 'x',
  })
  return makeChatMessage({
    type,
    content: 'x',
    displayKind: mine ? DISPLAY.own : DISPLAY.peer,
    business: ChatBusinessInfo.make({ presentCash: cash }),
    sdkMessage,
  })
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
  list.addPage(all.slice(250, 270), true)
  for (const one of all.slice(270)) list.append(one)
  for (let end = 250; end > 0; end -= 25) list.addPage(all.slice(end - 25, end + 1))
  const whole = [...list.all]
  markTimeHeaders(whole)
  computeReplyDelays(whole, ME)
  expect(whole.map(({ sdkMessage }) => sdkMessage?.id)).toEqual(all.map(({ sdkMessage }) => sdkMessage?.id))
  // Nothing was left to settle: every message is the very same.
  expect(whole.every((one, i) => one === list.all[i])).toBe(true)
})

test('each message stands once, however it comes', () => {
  const list = new MessageList()
  const onItsWay = makeChatMessage({ type: 'Text', content: 'x', displayKind: DISPLAY.own })
  list.append(onItsWay)
  const stored = message(0, { from: ME, id: 900 })
  const other = message(-1000, { id: 901 })
  expect(list.addPage([other, stored, other], true)).toBe(2)
  expect(list.isKnown(message(0, { id: 901 }))).toBe(true)
  // The page had the message that was on its way already.
  list.replace({ ...stored, localId: onItsWay.localId })
  expect(list.all.map(({ localId }) => localId)).toEqual([other.localId, onItsWay.localId])
  expect(list.addPage([other])).toBe(0)
})
