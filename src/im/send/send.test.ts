// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import { beforeEach, describe, expect, test } from 'vitest'
import { IM_PEER_BLOCKED, IM_STORE_FULL } from '~/platform/im'
import { parseImMessage } from '../decode/parseImMessage'
import { ChatUser } from '../models/ChatUser'
import { logIn, ME, pass, takePhone, world } from '../testMessaging'
import { ImMessageSender } from './ImMessageSender'
import { sendInviteMessage } from './sendInviteMessage'

beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
})

describe('sending', () => {
  test('asks again while no answer comes; the peer gets the message once', async () => {
    const held = world.engine.hold('send')
    const code = new ImMessageSender('8').sendByType('Text', '在吗')
    await pass(9000)
    held.lose()
    await pass(5000)
    expect(await code).toBe(0)
    expect(world.engine.calls('send')).toHaveLength(2)
    expect(world.engine.sent).toHaveLength(1)
  })

  test('under one name gives the peer one message, also when the app has ended before the answer', async () => {
    for (let i = 0; i < 2; i++)
      await new ImMessageSender('8').sendByType('Text', '你好呀', { uid: 'greeting' })
    expect(world.engine.sent).toHaveLength(1)
  })

  test('carries the own card and the way back to the sender', async () => {
    expect(await new ImMessageSender('8').sendByType('Text', '早安')).toBe(0)
    expect(parseImMessage(world.engine.sent[0]!).userInfo).toMatchObject({
      sender: { userId: ME },
      receiver: { userId: 8 },
    })
    expect(world.engine.sent[0]?.push?.data).toBe('{"touchType":"PrivateChat","touchValue":"7"}')
  })

  test('does not tell the city, which the user may hide from others', async () => {
    const me = ChatUser.make({ userId: ME, city: '上海' })
    await new ImMessageSender('8', ChatUser.missing, me).sendByType('Text', '早安')
    expect(JSON.stringify(world.engine.sent)).not.toContain('上海')
  })

  test('an invitation is sent only when the service says so, and the user learns when messaging refuses it', async () => {
    for (const [readOnly, outcome, sent] of [
      ['True', 'known', 0],
      ['False', 'sent', 1],
    ] as const) {
      world.answers.set('invite', () => ({ readOnly, content: '来玩吗' }))
      expect(await sendInviteMessage('Game', 8)).toBe(outcome)
      expect(world.engine.sent).toHaveLength(sent)
    }
    expect(world.toast).not.toHaveBeenCalled()
    world.engine.fail('send', IM_PEER_BLOCKED)
    expect(await sendInviteMessage('Game', 8)).toBe('failed')
    expect(world.toast).toHaveBeenCalledExactlyOnceWith('邀请发送失败')
  })

  test('says once that the phone is full, again once there was room, and never that a broken store is', async () => {
    const said: number[] = []
    const send = async (code?: number) => {
      if (code) world.engine.fail('insert', code)
      expect(await new ImMessageSender('8').sendByType('Text', '在吗')).toBe(0)
      said.push(world.toast.mock.calls.length)
    }
    await send(33002)
    await send(IM_STORE_FULL)
    await send(IM_STORE_FULL)
    await send()
    await send(IM_STORE_FULL)
    await send()
    // Now a message comes for which there is no room.
    world.engine.onStoreFull?.()
    said.push(world.toast.mock.calls.length)
    await send(IM_STORE_FULL)
    expect(said).toEqual([0, 1, 1, 1, 2, 2, 3, 3])
  })
})
