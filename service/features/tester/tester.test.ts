import { readdirSync, readFileSync } from 'node:fs'
import { beforeEach, expect, test } from 'vitest'
import { serverEventKinds } from '~/im/events/serverEventKinds'
import { type MessageTypeName, messageTypeOf, messageTypes } from '~/im/messageTypes/messageTypes'
import type { ImContent } from '~/platform/im'
import { phoneOf, testService } from '../../testService'
import type { ImPort } from '../../world'
import { eventPayloads } from './anyEvent'

const service = await testService()
let sent: { to: number; type: string; json: unknown; content?: ImContent | string }[]
beforeEach(() => {
  sent = []
  service.world.im = {
    isConnected: (id) => id === 10_901,
    send: ({ to, content }) => sent.push({ to, type: '', json: null, content }),
    sendCustom: ({ to, type, context }) => sent.push({ to, type, json: context }),
    push: (to, type, json) => sent.push({ to, type, json }),
    command: () => {},
    notice: (to, type, json) => sent.push({ to, type, json }),
  } satisfies ImPort
})

const order = async (body: unknown) =>
  (await fetch(`${service.url}control`, { method: 'POST', body: JSON.stringify(body) })).status

test('the events of every feature are known here with what they carry', () => {
  const own = readFileSync('service/features/tester/anyEvent.ts', 'utf8')
  const tables = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('Events.ts'))
    .flatMap((file) => [
      ...readFileSync(`src/${file}`, 'utf8').matchAll(/^export const (\w+) = serverEvents\(/gm),
    ])
    .map(([, name = '']) => name)
  expect(tables).toContain('callEvents')
  expect(tables.filter((name) => !own.includes(`...${name}.payloads`))).toEqual([])
})

test('every event can be raised, in a form that the app reads', async () => {
  for (const event of serverEventKinds) {
    expect(await order({ event, to: '13800000002' })).toBe(200)
    const { to, type, json } = sent.pop()!
    expect([to, type]).toEqual([10_902, event])
    expect(() => eventPayloads[event]?.read(json)).not.toThrow()
  }
  expect(await order({ event: 'CommonToastMsg', context: { content: '你好' } })).toBe(200)
  expect(sent).toEqual([{ to: 10_901, type: 'CommonToastMsg', json: { content: '你好' } }])
  expect(await order({ event: 'Nothing' })).toBe(400)
})

test('anybody can be made to send any type of message', async () => {
  for (const message of Object.keys(messageTypes) as MessageTypeName[]) {
    expect(await order({ message, from: '10003', to: '林小满' }), message).toBe(200)
    const { to, json, content } = sent.pop()!
    expect(to).toBe(10_901)
    if (content === undefined) expect(() => messageTypeOf(message)?.read(json as never)).not.toThrow()
  }
  await order({ message: 'Gift', content: { giftName: '星空' } })
  expect(messageTypes.Gift.read(sent[0]?.json as never)).toMatchObject({ giftName: '星空', count: 1 })
  expect(await order({ message: 'Gift', to: 'nobody' })).toBe(400)
})

test('a new version and coins can be ordered', async () => {
  const client = await phoneOf(service, '13800000004')
  await order({ version: '2.0.0', updateType: 'Force' })
  expect((await client.call('user/app/findNews')).data.version).toMatchObject({
    ...{ newVersion: '2.0.0', updateType: 'Force' },
  })
  const detail = { sourceType: 'Chat', friendId: 10_001 }
  const { beans } = (await client.call('social/friend/chat/basic', detail)).data
  await order({ coins: 50, to: '周远' })
  expect((await client.call('social/friend/chat/basic', detail)).data.beans).toBe(beans + 50)
})
