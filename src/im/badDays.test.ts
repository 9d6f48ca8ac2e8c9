// Imported first: puts stand-ins in place of modules that the others load.
import './testMessaging'

import { describe, expect, test } from 'vitest'
import { logoutLocally } from '~/account/session/logout'
import { userScope } from '~/core/userScope'
import { seededRandom } from '~/platform/fake/faultSchedule'
import { imMessage } from '~/platform/imMessages'
import { imManager } from './connection/IMManager'
import { conversationList } from './conversations/ConversationListNotifier'
import { eventBus } from './events/eventBus'
import { ImMessageSender } from './send/ImMessageSender'
import { logIn, ME, pass, rows, takePhone, world } from './testMessaging'
import { userCache } from './UserCacheManager'

const OTHER = 11
const textOf = (content: unknown) => (content as { text: string }).text

/** The conversations in the engine's store, written as the list should show them. */
const stored = () =>
  world.engine.store
    .conversations(['private'])
    .map(({ targetId, unreadCount, top, lastMessage }) => [
      targetId,
      unreadCount,
      top,
      textOf(lastMessage?.content),
    ])
const listed = () =>
  conversationList().state.conversations.map(({ conversation, previewText }) => [
    conversation.targetId,
    conversation.unreadCount,
    conversation.top,
    previewText,
  ])

/** Everybody writes, and the user reads, answers and pins, while answers are lost, late and doubled. */
async function liveThrough(seed: number, steps: number): Promise<string[]> {
  const random = seededRandom(seed)
  const received: string[] = []
  for (let step = 0; step < steps; step++) {
    const peer = String(100 + Math.floor(random() * 20))
    if (random() < 0.05) {
      for (let i = 0; i < 40; i++) {
        const message = { targetId: String(100 + i), content: `大家${step}`, sentTime: Date.now() + i }
        received.push(world.engine.receive(message).uid)
      }
      await pass(40)
    }
    const dice = random()
    if (dice < 0.7) received.push(world.engine.receive({ targetId: peer, content: `消息${step}` }).uid)
    else if (dice < 0.8) void conversationList().clearUnread(peer)
    else if (dice < 0.85) void conversationList().setTop(peer, random() < 0.5)
    else void new ImMessageSender(peer).sendByType('Text', `回复${step}`)
    await pass(1 + Math.floor(random() * 60))
  }
  return received
}

describe.each([1, 2, 3, 4, 5, 6, 7, 8, 9, 10])('on bad day %i', (seed) => {
  const start = async () => {
    await takePhone({
      seed,
      users: { [`t${ME}`]: String(ME), [`t${OTHER}`]: String(OTHER) },
      answers: { lose: 0.03, delay: 400, double: 0.1 },
      deliveries: { delay: 300, double: 0.2 },
    })
    await logIn()
    await pass(60_000)
  }

  test('nothing is lost, doubled or out of order, and the counts are right', async () => {
    await start()
    const heard: string[] = []
    const sent: string[] = []
    const { signal } = userScope
    eventBus.subscribe('privateMessage', ({ sdkMessage }) => heard.push(sdkMessage!.uid), { signal })
    eventBus.subscribe('messageSend', ({ localId }) => sent.push(localId), { signal })

    const received = await liveThrough(seed, 300)
    await pass(60_000)
    expect(heard.toSorted()).toEqual(received.toSorted())
    expect(new Set(sent).size).toBe(sent.length)
    expect(listed()).toEqual(stored())

    world.engine.setStatus('unconnected')
    for (let i = 0; i < 30; i++) {
      const message = { targetId: String(110 + i), senderUserId: String(110 + i), sentTime: Date.now() + i }
      world.engine.store.add(imMessage({ ...message, direction: 'receive', content: `不在时${i}` }), true)
    }
    world.engine.setStatus('connected')
    await pass(60_000)
    expect(listed()).toEqual(stored())
    const unread = stored().reduce((sum, [, count]) => sum + Number(count), 0)
    expect(conversationList().state.unreadTotal).toBe(unread)
  })

  test('nothing of one user reaches the next', async () => {
    await start()
    await liveThrough(seed, 60)
    const first = conversationList()
    // These changes are still running when the user logs out.
    void first.ensureLoaded(true)
    void first.setDoNotDisturb('100', true)
    void new ImMessageSender('100').sendByType('Text', '秘密')
    await logoutLocally()
    const heard: unknown[] = []
    const { signal } = userScope
    for (const kind of ['privateMessage', 'messageSend'] as const) {
      eventBus.subscribe(kind, (message) => heard.push(message), { signal })
    }
    void conversationList().ensureLoaded()
    await pass(500)
    expect([heard, rows()]).toEqual([[], []])

    await logIn(OTHER)
    void conversationList().ensureLoaded()
    await pass(60_000)
    expect(world.engine.userId).toBe(String(OTHER))
    expect(conversationList().state).toMatchObject({ conversations: [], doNotDisturbIds: [], unreadTotal: 0 })
    expect([imManager.isDoNotDisturb('100'), userCache().lookup('100')]).toEqual([false, null])

    await logIn()
    await pass(60_000)
    expect(listed()).toEqual(stored())
    expect(listed().length).toBeGreaterThan(10)
  })
})
