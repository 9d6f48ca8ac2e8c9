import { expect, it, vi } from 'vitest'
import type { ImContent } from '~/platform/im'
import { type ImPort, World } from '../../world'
import { Chatter } from './Chatter'

it('answers for the people who live here, once for several messages in a row, in what the app can show', () => {
  vi.useFakeTimers()
  const world = new World()
  const answers: { from: number; to: number; content?: ImContent | string; type?: string }[] = []
  const send = (message: (typeof answers)[number]) => answers.push(message)
  world.im = { isConnected: () => false, send, sendCustom: send } as unknown as ImPort
  const chatter = new Chatter(world)
  const [user, companion] = [10901, 1000000001]
  for (let each = 0; each < 200; each++) {
    chatter.hear(user, companion, { kind: 'text', text: '你好' })
    chatter.hear(user, companion, { kind: 'text', text: '在吗' })
    vi.advanceTimersByTime(5000)
  }
  expect(answers).toHaveLength(200)
  expect(answers.every(({ from, to }) => from === companion && to === user)).toBe(true)
  const kinds = answers.map(
    ({ content, type }) => type ?? (typeof content === 'object' ? content.kind : 'text'),
  )
  expect(new Set(kinds)).toEqual(new Set(['text', 'image', 'voice', 'Expression_Animation']))

  chatter.hear(companion, user, { kind: 'text', text: 'nobody answers for a user' })
  vi.runAllTimers()
  expect(answers).toHaveLength(200)
  vi.useRealTimers()
})
