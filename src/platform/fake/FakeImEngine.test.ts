import { describe, expect, it, vi } from 'vitest'
import { IM_ALREADY_CONNECTED, IM_TOKEN_INVALID } from '../im'
import { FakeImEngine } from './FakeImEngine'

const connect = (engine: FakeImEngine, token = 'token') =>
  new Promise<number>((resolve) =>
    engine.connect(token, 5, { databaseOpened() {}, connected: (code) => resolve(code) }),
  )
const history = async (engine: FakeImEngine, before = 0, count = 20) =>
  (await engine.getHistory('private', '2', before, count)).map(({ content }) =>
    content.kind === 'text' ? content.text : content.kind,
  )

describe('FakeImEngine', () => {
  it('keeps what it receives, newest first, and counts it', async () => {
    const engine = new FakeImEngine()
    for (const content of ['one', 'two', 'three']) engine.receive({ targetId: '2', content, sentTime: 1000 })
    expect(await history(engine)).toEqual(['three', 'two', 'one'])
    expect(await history(engine, 1002)).toEqual(['two', 'one'])
    expect(await engine.getTotalUnreadCount(['private'])).toBe(3)
    await engine.removeConversation('private', '2')
    expect(engine.store.conversations(['private'])).toEqual([])
  })

  it('answers a connect as it was told', async () => {
    const engine = new FakeImEngine({ tokens: ['good'] })
    expect(await connect(engine, 'old')).toBe(IM_TOKEN_INVALID)
    expect(await connect(engine, 'good')).toBe(0)
    expect(await connect(engine, 'good')).toBe(IM_ALREADY_CONNECTED)
    const statuses: string[] = []
    engine.onStatusChanged = (status) => statuses.push(status)
    engine.setStatus('kickedOffline')
    expect(statuses).toEqual(['kickedOffline'])
  })

  it('refuses and holds back by script', async () => {
    const engine = new FakeImEngine()
    await connect(engine)
    engine.fail('send', 30003)
    const send = () => {
      const message = engine.createMessage('private', '2', { kind: 'text', text: 'hi' })
      void engine.insert(message)
      return engine.send(message)
    }
    expect(await Promise.all([send(), send()])).toEqual([30003, 0])
    engine.fail('getMessage', 33002)
    await expect(engine.getMessage('1')).rejects.toMatchObject({ code: 33002 })

    const held = engine.hold('getHistory')
    const read = history(engine)
    engine.receive({ targetId: '2', content: 'later' })
    held.release()
    expect(await read).toEqual(['hi', 'hi'])
  })

  it('repeats a schedule of faults with its seed', () => {
    vi.useFakeTimers()
    const run = (seed: number) => {
      const engine = new FakeImEngine({ seed, deliveries: { lose: 0.2, double: 0.2, delay: 50 } })
      const got: string[] = []
      engine.onMessageReceived = (message) => got.push(message.uid)
      for (let each = 0; each < 50; each++) engine.receive({ targetId: '2', content: `${each}` })
      vi.runAllTimers()
      return got
    }
    const got = run(7)
    vi.useRealTimers()
    expect(new Set(got).size).toBeLessThan(50)
    expect(got.length).toBeGreaterThan(new Set(got).size)
    expect(got).not.toEqual([...got].sort((a, b) => Number(a.slice(9)) - Number(b.slice(9))))
    vi.useFakeTimers()
    expect(run(7)).toEqual(got)
    vi.useRealTimers()
  })
})
