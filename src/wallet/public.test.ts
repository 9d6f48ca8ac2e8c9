import { expect, test, vi } from 'vitest'
import { layers } from '~/ui/layers'
import { isBuying, sellOverPage } from './public'

test('a page has one sheet that sells something, however many messages were refused at once', async () => {
  const closes: ((hasPaid: boolean) => void)[] = []
  const open = vi.fn(() => new Promise<boolean>((close) => closes.push(close)))
  layers.setPage('chat')
  const first = sellOverPage(open)
  const second = sellOverPage(open)
  expect(open).toHaveBeenCalledOnce()
  expect(await second).toBe(false)

  // The sheet has led to another page, which may sell something too.
  layers.setPage('recharge')
  const other = sellOverPage(open)
  closes[1]?.(false)
  expect(await other).toBe(false)
  expect(isBuying().state).toBe(true)

  layers.setPage('chat')
  closes[0]?.(true)
  expect(await first).toBe(true)
  expect(isBuying().state).toBe(false)
})
