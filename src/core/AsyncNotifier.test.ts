import { expect, test } from 'vitest'
import { AsyncNotifier } from './AsyncNotifier'
import { moments } from './moments'

/** A thing whose loads end when the test says so. */
function held(kept: string | null = null) {
  const session = new AbortController()
  const loads: { end: (text: string) => void; fail: () => void }[] = []
  const thing = new AsyncNotifier<string>(
    () => new Promise((end, fail) => loads.push({ end, fail: () => fail(new Error('offline')) })),
    session.signal,
    kept,
  )
  const settle = () => new Promise((done) => setTimeout(done))
  return { thing, loads, settle, session }
}

test('shows that it loads only while there is nothing else to show', async () => {
  const { thing, loads, settle } = held()
  void thing.loadIfNeeded()
  void thing.refresh()
  void thing.load()
  expect([thing.state.phase, loads.length]).toEqual(['loading', 1])
  // `loadIfNeeded` waits for the load that is under way.
  const loaded = thing.loadIfNeeded().then(() => thing.state.phase)
  loads[0]?.fail()
  expect(await loaded).toBe('error')
  expect(thing.state).toMatchObject({ phase: 'error', error: { message: 'offline' } })

  void thing.loadIfNeeded()
  loads[1]?.end('one')
  await settle()
  void thing.loadIfNeeded()
  void thing.refresh()
  expect([thing.state, loads.length]).toEqual([{ phase: 'data', data: 'one' }, 3])
  loads[2]?.fail()
  await settle()
  expect(thing.state).toEqual({ phase: 'data', data: 'one' })
})

test('what an earlier run has shown stands there until the service has answered, who is asked all the same', async () => {
  const { thing, loads, settle } = held('old')
  expect(thing.state).toEqual({ phase: 'data', data: 'old' })
  void thing.loadIfNeeded()
  loads[0]?.end('new')
  await settle()
  void thing.loadIfNeeded()
  expect([thing.state.data, loads.length]).toEqual(['new', 1])
})

test('the load started last wins, and none outlives its owner', async () => {
  const { thing, loads, settle, session } = held()
  void thing.load()
  void thing.load()
  loads[1]?.end('new')
  await settle()
  loads[0]?.end('old')
  await settle()
  expect(thing.state.data).toBe('new')

  void thing.load()
  session.abort()
  loads[2]?.end('of another user')
  await settle()
  expect(thing.state.data).toBe('new')
})

test('what could not be loaded is loaded once the network is back, also when something older is shown', async () => {
  const { thing, loads, settle, session } = held()
  const networkBack = async () => {
    void moments.networkBack.run()
    await settle()
  }
  void thing.refresh()
  loads[0]?.fail()
  await settle()
  await networkBack()
  loads[1]?.end('old')
  await settle()
  await networkBack()
  expect([thing.state.data, loads.length]).toEqual(['old', 2])

  void thing.load()
  loads[2]?.fail()
  await settle()
  await networkBack()
  loads[3]?.end('new')
  await settle()
  expect([thing.state.data, loads.length]).toEqual(['new', 4])

  void thing.load()
  loads[4]?.fail()
  await settle()
  session.abort()
  await networkBack()
  expect(loads).toHaveLength(5)
})
