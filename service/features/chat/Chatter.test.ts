import { expect, it, vi } from 'vitest'
import type { ImContent } from '~/platform/im'
import { type ImPort, World } from '../../world'
import { Chatter } from './Chatter'

it('answers for the people who live here, once for several messages in a row, to what was said', () => {
  vi.useFakeTimers()
  const world = new World()
  const answers: { from: number; to: number; content?: ImContent | string; type?: string }[] = []
  const send = (message: (typeof answers)[number]) => answers.push(message)
  world.im = { isConnected: () => false, send, sendCustom: send } as unknown as ImPort
  const chatter = new Chatter(world)
  const [user, companion] = [10901, 1000000001]
  const ask = (text: string) => {
    chatter.hear(user, companion, { kind: 'text', text: '等一下' })
    chatter.hear(user, companion, { kind: 'text', text })
    vi.advanceTimersByTime(5000)
    const answer = answers.pop()!
    expect(answers).toEqual([])
    expect(answer).toMatchObject({ from: companion, to: user })
    return answer
  }

  expect(ask('你叫什么名字？').content).toContain('小暖')
  expect(ask('发张照片看看')).toMatchObject({ content: { kind: 'image' } })
  expect(ask('想听听你的声音')).toMatchObject({ content: { kind: 'voice' } })
  expect(ask('来猜拳吧')).toMatchObject({ type: 'Expression_Animation', context: { name: '[猜拳]' } })
  let last: unknown
  for (let i = 0; i < 50; i++) {
    const { content } = ask('晚安')
    expect(content).not.toBe(last)
    last = content
  }

  chatter.hear(companion, user, { kind: 'text', text: 'nobody answers for a user' })
  vi.runAllTimers()
  expect(answers).toEqual([])
  vi.useRealTimers()
})
