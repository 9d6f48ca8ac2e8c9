// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { GoldExpendPopBean } from '~/im/events/noticeEvents'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pressBack, tap } from '~/testing/drawnPage'
import { CoinDoublingPopup } from './CoinDoublingPopup'

const start = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('./startDoubling', () => ({ startDoubling: start }))

beforeEach(() => {
  vi.useFakeTimers()
  installFakePlatform()
  start.mockClear()
  return () => vi.useRealTimers()
})

const BACK = 'the back key'
test.each([
  ['goes on', ['关闭', '继续翻倍'], 0, []],
  ['turns back', ['关闭', BACK], 0, []],
  ['gives it up', ['关闭', '放弃机会'], 0, [[]]],
  ['takes it', ['关闭', '继续翻倍', '100金币翻倍'], 1, [[true]]],
])('an offer that comes once is not lost by a slip: who %s', async (_, taps, started, closed) => {
  const close = vi.fn()
  await drawPage(<CoinDoublingPopup offer={GoldExpendPopBean.make({ consumeBean: 100 })} close={close} />)
  for (const name of taps) await (name === BACK ? pressBack() : tap(name))
  expect([start.mock.calls.length, close.mock.calls]).toEqual([started, closed])
})
