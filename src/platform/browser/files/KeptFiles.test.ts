import 'fake-indexeddb/auto'
import { afterEach, expect, test, vi } from 'vitest'
import { KeptFiles } from './KeptFiles'

afterEach(() => vi.useRealTimers())

test('a file comes back for a week, to its own user of the browser', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  await new KeptFiles().keep('local://1/a.jpg', new Blob(['abc']))
  expect([...(await new KeptFiles().load()).keys()]).toEqual(['local://1/a.jpg'])
  expect((await new KeptFiles('2').load()).size).toBe(0)
  vi.setSystemTime(Date.now() + 7 * 24 * 3_600_000)
  expect((await new KeptFiles().load()).size).toBe(0)
  vi.setSystemTime(Date.now() - 7 * 24 * 3_600_000)
  expect((await new KeptFiles().load()).size).toBe(0)
})
