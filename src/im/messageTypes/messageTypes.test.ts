import { beforeEach, expect, test } from 'vitest'
import { userScope } from '~/core/userScope'
import { eventBus } from '../events/eventBus'
import type { ChatMessage } from '../models/ChatMessage'
import { ImMessageSender } from '../send/ImMessageSender'
import { logIn, ME, pass, rows, takePhone, world } from '../testMessaging'
import { type MessageTypeName, messageTypes } from './messageTypes'
import { samples } from './testMessages'

beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
})

test.each(Object.keys(messageTypes) as MessageTypeName[])('%s arrives as it was sent', async (type) => {
  const [content, displayKind, line] = samples[type]
  const heard: ChatMessage[] = []
  eventBus.subscribe('privateMessage', (message) => heard.push(message), { signal: userScope.signal })
  await new ImMessageSender('8').sendByType(type, content as never)
  const { content: travels, extra } = world.engine.sent[0]!

  world.engine.receive({ targetId: '9', content: '在吗' })
  world.engine.receive({ targetId: '9', content: structuredClone(travels), extra })
  await pass(1000)
  expect(heard[1]).toMatchObject({ type, content, displayKind })
  expect(rows()).toContainEqual(['9', line ?? '在吗'])
})

test.each(Object.keys(messageTypes) as MessageTypeName[])('%s is kept as it was inserted', async (type) => {
  const [content] = samples[type]
  const inserted = await new ImMessageSender('8').insertSimulatedMessage(type, content as never)
  const isPlain = type === 'Welcome' || type === 'JoinFamily'
  expect(inserted).toMatchObject({ type: isPlain ? 'Text' : type, content })
  expect(inserted?.userInfo.sender.userId).toBe(ME)
})
