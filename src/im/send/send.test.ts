// First: it puts stand-ins in the place of modules that the others load.
import '../testMessaging'

import { beforeEach, describe, expect, test } from 'vitest'
import { userScope } from '~/core/userScope'
import { eventBus } from '../events/eventBus'
import { logIn, ME, pass, takePhone, world } from '../testMessaging'
import { ImMessageSender } from './ImMessageSender'
import { sendInviteMessage } from './sendInviteMessage'

beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
})

describe('sending', () => {
  test('a late answer still marks the message sent, unless it is being sent again', async () => {
    const sentIds: string[] = []
    eventBus.subscribe('messageSend', ({ localId }) => sentIds.push(localId), { signal: userScope.signal })
    const sender = new ImMessageSender('8')
    for (const again of [false, true]) {
      const held = world.engine.hold('send')
      const message = sender.create('Text', '在吗')!
      const first = sender.send(message, `id-${again}`)
      await pass(5000)
      expect(await first).toMatchObject({ code: -2, message: { status: 'failed', localId: `id-${again}` } })
      if (again) void sender.send(message, `id-${again}`)
      held.release()
      await pass(1000)
    }
    expect(sentIds).toEqual(['id-false', 'id-true'])
  })

  test('carries the own card and the way back to the sender', async () => {
    const { message } = await new ImMessageSender('8').sendByType('Text', '早安')
    expect(message).toMatchObject({
      status: 'sent',
      userInfo: { sender: { userId: ME }, receiver: { userId: 8 } },
    })
    expect(world.engine.sent[0]?.push?.data).toBe('{"touchType":"PrivateChat","touchValue":"7"}')
  })

  test('an invitation is sent only when the service says so', async () => {
    for (const [readOnly, sent] of [
      ['True', 0],
      ['False', 1],
    ] as const) {
      world.answers.set('invite', () => ({ readOnly, content: '来玩吗' }))
      expect(await sendInviteMessage('Game', 8)).toBe(true)
      expect(world.engine.sent).toHaveLength(sent)
    }
  })
})
