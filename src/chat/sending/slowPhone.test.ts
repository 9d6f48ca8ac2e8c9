// Imported first: puts stand-ins in place of modules that the others load.
import '../testChat'

import { expect, test } from 'vitest'
import { sleep } from '~/core/signals'
import { imManager } from '~/im/connection/IMManager'
import { TransportError } from '~/net/TransportError'
import { seededRandom } from '~/platform/fake/faultSchedule'
import type { SendMsgBean } from '../models/SendMsgBean'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import { allow, logIn, openChat, PEER, refuse, settle, storedWith, takeChatPhone, world } from '../testChat'

const statusOf = (chat: ChatDetailNotifier) =>
  chat.state.messages.map(({ content, sdkMessage }) => [content, sdkMessage.sentStatus])

/** Plays a service that takes up to 1.5 s, loses answers, refuses some texts, and charges for each message id once. */
function serveChecks(random: () => number, isCut: () => boolean) {
  const charged = new Map<string, string[]>()
  world.answers.set('sendMsg', async (body) => {
    const { localMsgId, content } = body as { localMsgId: string; content: string }
    await sleep(random() * 1500)
    if (isCut()) throw new TransportError('connectionError')
    if (random() < 0.05) return refuse(501)()
    const ids = charged.get(content) ?? []
    if (!ids.includes(localMsgId)) charged.set(content, [...ids, localMsgId])
    if (random() < 0.1) throw new TransportError('connectionError')
    return allow({ presentCash: '0.1' } as Partial<SendMsgBean>)()
  })
  return charged
}

/** Plays a user who writes quickly, taps twice on failed messages, and loses the line and the app at any moment. */
async function liveThrough(seed: number) {
  const random = seededRandom(seed)
  const answers = { lose: 0.05, delay: 400, double: 0.1 }
  await takeChatPhone({ seed, answers, deliveries: { delay: 300 } })
  await logIn()
  let isCut = false
  const charged = serveChecks(random, () => isCut)
  let chat = await openChat()
  /** The texts that the user has sent, in the order of the last taps. */
  let taps: string[] = []
  const tap = (text: string) => {
    taps = [...taps.filter((one) => one !== text), text]
  }
  const resendOne = () => {
    const failed = chat.state.messages.filter(({ sdkMessage }) => sdkMessage.sentStatus === 'failed')
    const message = failed[Math.floor(random() * failed.length)]
    if (!message) return
    chat.resendMessage(message)
    chat.resendMessage(message)
    tap(String(message.content))
  }

  for (let step = 0; step < 120; step++) {
    const dice = random()
    if (dice < 0.6) {
      if (chat.sendChatText(`话${step}`)) tap(`话${step}`)
    } else if (dice < 0.75) resendOne()
    else if (dice < 0.85) world.engine.receive({ targetId: PEER, content: `答${step}` })
    else if (dice < 0.9) {
      isCut = !isCut
      world.engine.setStatus(isCut ? 'unconnected' : 'connected')
    } else if (dice < 0.92) {
      isCut = false
      chat = await restart()
    }
    await settle(random() * 500)
  }
  if (isCut) world.engine.setStatus('connected')
  isCut = false
  await settle(120_000)
  // From here on no answer is lost, so that all messages on the device can be read.
  answers.lose = 0
  return { chat, taps, charged }
}

async function restart(): Promise<ChatDetailNotifier> {
  world.engine.restart()
  Object.assign(imManager, { engine: null })
  await logIn()
  const chat = await openChat()
  for (let tries = 0; chat.state.hasMore && tries < 50; tries++) {
    // A store that is slow for long may outlast this run of the app.
    chat.loadHistoryMessages().catch(() => {})
    await settle(1000)
  }
  return chat
}

test.each(Array.from({ length: 30 }, (_, i) => i + 1))(
  'no message is lost, doubled, overtaken or paid for twice on bad day %i',
  async (seed) => {
    const { chat, taps, charged } = await liveThrough(seed)
    const own = () => chat.state.messages.filter(({ sdkMessage }) => sdkMessage.direction === 'send')
    expect(own().map(({ content }) => content)).toEqual(taps)
    const arrived = world.engine.sent.map(({ content }) => (content as { text: string }).text)
    expect(arrived).toEqual(taps.filter((text) => arrived.includes(text)))
    for (const { content, sdkMessage } of own()) {
      expect([content, sdkMessage.sentStatus]).toEqual([
        content,
        arrived.includes(String(content)) ? 'sent' : 'failed',
      ])
    }
    for (const [text, ids] of charged) expect([text, ids]).toEqual([text, [ids[0]]])

    const shown = statusOf(chat)
    expect(
      storedWith()
        .map(({ content, sentStatus }) => [(content as { text: string }).text, sentStatus])
        .reverse(),
    ).toEqual(shown)
    const again = await restart()
    while (again.state.hasMore) {
      void again.loadHistoryMessages()
      await settle(10_000)
    }
    expect(statusOf(again)).toEqual(shown)
  },
)
