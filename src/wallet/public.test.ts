import { expect, test, vi } from 'vitest'
import { pageStack } from '~/navigation/navigation'
import type { Page } from '~/navigation/Page'
import { isBuyingOver, sellOverPage } from './public'

const page = (path: string) => ({ path, signal: new AbortController().signal }) as Page
const [call, chat, recharge] = [page('/phone-call'), page('/chat/8'), page('/recharge')]
const show = (...pages: Page[]) => vi.spyOn(pageStack, 'pages', 'get').mockReturnValue(pages)

test('a page has one sheet that sells something, however many messages were refused at once', async () => {
  const closes: ((hasPaid: boolean) => void)[] = []
  const open = vi.fn(() => new Promise<boolean>((close) => closes.push(close)))
  show(call, chat)
  const first = sellOverPage(open)
  const second = sellOverPage(open)
  expect(open).toHaveBeenCalledOnce()
  expect(await second).toBe(false)

  // The sheet has led to another page, which may sell something too.
  show(call, chat, recharge)
  const other = sellOverPage(open)
  closes[1]?.(false)
  expect(await other).toBe(false)
  expect(isBuyingOver(call.path)).toBe(true)
  // Whoever goes back to the call leaves the sheet below it.
  show(chat, recharge, call)
  expect(isBuyingOver(call.path)).toBe(false)

  show(call, chat)
  closes[0]?.(true)
  expect(await first).toBe(true)
  expect(isBuyingOver(call.path)).toBe(false)
})
