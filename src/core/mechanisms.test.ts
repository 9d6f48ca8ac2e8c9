import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { EventBus } from './EventBus'
import { guarded } from './guarded'
import { imStatus } from './imStatus'
import { moments } from './moments'
import { Notifier, Value } from './Notifier'
import { isAbort, latest, sleep } from './signals'
import { perUser, userScope } from './userScope'
import { WatchedNotifier } from './WatchedNotifier'
import { withTimeout } from './withTimeout'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

class NamesNotifier extends Notifier<readonly string[]> {
  constructor(private readonly signal: AbortSignal) {
    super([])
  }

  async load(answer: Promise<string[]>): Promise<void> {
    const names = await answer
    this.signal.throwIfAborted()
    this.publish(names)
  }
}

describe('the user scope', () => {
  const names = perUser((signal) => new NamesNotifier(signal))

  test('drops every holder, so that a late answer never reaches the next user', async () => {
    const first = names()
    const load = first.load(sleep(1000).then(() => ['of the first user']))
    const ended = vi.fn(() => expect(names()).not.toBe(first))
    const stop = userScope.onEnd(ended)
    userScope.end()
    stop()
    await Promise.all([expect(load).rejects.toSatisfy(isAbort), vi.runAllTimersAsync()])
    expect(ended).toHaveBeenCalledOnce()
    expect(names().state).toEqual([])
  })

  test('makes a holder once a user, on first use', () => {
    userScope.end()
    expect(names.exists()).toBe(false)
    expect(names()).toBe(names())
    expect(names.exists()).toBe(true)
  })
})

describe('a state holder', () => {
  test('tells nobody whose signal has ended, before or after the subscription', () => {
    const count = new Value(0)
    const page = new AbortController()
    const seen: unknown[] = []
    count.subscribe((state) => seen.push(state), { signal: page.signal })
    count.set(1)
    page.abort()
    count.subscribe((state) => seen.push(`late ${state}`), { signal: page.signal })
    count.set(2)
    expect(seen).toEqual([1])
  })

  test('that lives while it is watched ends when the last signal or function has ended its watch', async () => {
    class Chat extends WatchedNotifier<null> {
      protected begin(): void {}
    }
    const chat = new Chat(null, new AbortController().signal)
    const page = new AbortController()
    const stop = chat.subscribe(() => {}, { signal: page.signal })
    const stopOther = chat.subscribe(() => {})
    page.abort()
    stop()
    await vi.runAllTimersAsync()
    expect(chat.signal.aborted).toBe(false)
    stopOther()
    await vi.runAllTimersAsync()
    expect(chat.signal.aborted).toBe(true)
  })
})

test('work for the next moment alone runs once, and at once while the moment lasts', async () => {
  const [next, now] = [vi.fn(), vi.fn()]
  moments.messagingConnected.add(next, { once: true })
  imStatus.set('connected')
  moments.messagingConnected.add(now, { once: true })
  expect([next.mock.calls.length, now.mock.calls.length]).toEqual([0, 1])
  await moments.messagingConnected.run()
  await moments.messagingConnected.run()
  expect([next.mock.calls.length, now.mock.calls.length]).toEqual([1, 1])
})

test('a newer run aborts the one before, the parent aborts both', async () => {
  const page = new AbortController()
  const loads = latest(page.signal)
  const first = loads.next()
  const second = loads.next()
  expect([first.aborted, second.aborted]).toEqual([true, false])
  const wait = expect(sleep(5000, second)).rejects.toSatisfy(isAbort)
  page.abort()
  await wait
  expect(vi.getTimerCount()).toBe(0)
})

describe('withTimeout', () => {
  test.each([
    ['in time', 100, 'answer', 0],
    ['late', 5000, 'none', 1],
  ])('an answer %s', async (_, after, expected, lateCalls) => {
    const late = vi.fn()
    const result = withTimeout<string>(
      (answer) => {
        setTimeout(() => answer('answer'), after)
        setTimeout(() => answer('doubled'), after + 1)
      },
      3000,
      'none',
      late,
    )
    await vi.runAllTimersAsync()
    expect(await result).toBe(expected)
    expect(late).toHaveBeenCalledTimes(lateCalls)
  })

  test('a call that fails gives the failure value at once', async () => {
    const thrown = withTimeout<number>(
      () => {
        throw new Error('no engine')
      },
      3000,
      -2,
    )
    expect(await thrown).toBe(-2)
    expect(await withTimeout<number>(async () => Promise.reject(new Error('refused')), 3000, -2)).toBe(-2)
  })
})

test('a guarded action ignores the second tap and always clears its flag', async () => {
  const failed = vi.fn()
  const work = vi.fn(() => sleep(100).then(() => Promise.reject(new Error('refused'))))
  const action = guarded(work, failed)
  const taps = [action(), action()]
  expect(action.busy.state).toBe(true)
  await vi.runAllTimersAsync()
  await Promise.all(taps)
  expect(work).toHaveBeenCalledOnce()
  expect(failed).toHaveBeenCalledOnce()
  expect(action.busy.state).toBe(false)
})

describe('the event bus', () => {
  type Events = { level: number; text: string }
  test('calls in order, past a failing handler', () => {
    const bus = new EventBus<Events>()
    const seen: unknown[] = []
    bus.subscribe('level', () => {
      throw new Error('broken')
    })
    bus.subscribe('level', (level) => seen.push(`first ${level}`))
    bus.subscribe('level', (level) => seen.push(`second ${level}`))
    bus.publish('level', 3)
    expect(seen).toEqual(['first 3', 'second 3'])
  })

  test('ends subscriptions by function or signal', () => {
    const bus = new EventBus<Events>()
    const handle = vi.fn()
    const page = new AbortController()
    const stop = bus.subscribe('text', handle)
    bus.subscribe('text', handle, { signal: page.signal })
    stop()
    page.abort()
    bus.publish('text', 'nobody')
    expect(handle).not.toHaveBeenCalled()
  })
})
