import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const { canParse } = URL
const { any } = AbortSignal
/** Stands for the pen of a browser's canvas, which Node.js lacks. */
class Pen {
  readonly sizes: number[] = []
  readonly canvas = Object.defineProperty({}, 'width', {
    get: () => 300,
    set: (size) => this.sizes.push(size),
  })
  declare reset: () => void
}
beforeEach(() => void vi.stubGlobal('CanvasRenderingContext2D', Pen))
afterEach(() => {
  vi.unstubAllGlobals()
  Object.assign(URL, { canParse })
  Object.assign(AbortSignal, { any })
})

test('an older browser reads addresses, joins signals and clears a canvas as a new one does', async () => {
  Object.assign(URL, { canParse: undefined })
  Object.assign(AbortSignal, { any: undefined })
  vi.resetModules()
  await import('./fillGaps')
  expect([URL.canParse, AbortSignal.any]).not.toContain(undefined)
  for (const [address, base] of [['https://a.example/?b'], ['/b'], ['/b', 'https://a.example'], ['http://']])
    expect([address, base, URL.canParse(address as string, base)]).toEqual([
      address,
      base,
      canParse(address as string, base),
    ])

  const [page, login] = [new AbortController(), new AbortController()]
  const both = AbortSignal.any([page.signal, login.signal])
  const ended = vi.fn()
  both.addEventListener('abort', ended)
  expect(both.aborted).toBe(false)
  login.abort('logged out')
  page.abort('closed')
  expect([both.reason, ended.mock.calls.length]).toEqual(['logged out', 1])
  expect(AbortSignal.any([new AbortController().signal, page.signal]).reason).toBe('closed')
  expect(AbortSignal.any([]).aborted).toBe(false)

  const pen = new Pen()
  pen.reset()
  expect(pen.sizes).toEqual([300])
})
