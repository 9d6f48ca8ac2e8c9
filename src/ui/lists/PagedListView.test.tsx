// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { createRef } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { pass, tap } from '~/testing/drawnPage'
import { PagedListNotifier } from './PagedListNotifier'
import { type PagedListHandle, PagedListView } from './PagedListView'

const [PAGE, ROW, SIGHT] = [20, 100, 800]
const fetch = vi.fn(async (offset: number) => ({
  items: Array.from({ length: PAGE }, (_, at) => ({ id: offset + at })),
  hasMore: offset < 2 * PAGE,
}))
let list: PagedListNotifier<{ id: number }>
let area: Element
const handle = createRef<PagedListHandle>()

beforeEach(async () => {
  vi.useFakeTimers()
  list = new PagedListNotifier<{ id: number }>({
    signal: new AbortController().signal,
    identity: ({ id }) => id,
    fetch,
  })
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(SIGHT)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockImplementation(
    () => list.state.items.length * ROW,
  )
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue({ height: ROW } as DOMRect)
  render(
    <PagedListView list={list} ref={handle}>
      {({ id }) => <p>{id}</p>}
    </PagedListView>,
  )
  await pass()
  area = document.querySelector('[data-scroller]') ?? expect.fail()
})
afterEach(() => void vi.useRealTimers())

test('the next page comes before the user has reached the end, and only then', async () => {
  const rowsAt = async (distance: number) => {
    area.scrollTop = PAGE * ROW - SIGHT - distance
    fireEvent.scroll(area)
    await pass()
    return list.state.items.length
  }
  expect([await rowsAt(300), await rowsAt(100)]).toEqual([PAGE, 2 * PAGE])
})

test('whoever scrolls after a failed renewal keeps the rows until they pull; the list itself may move', async () => {
  const renewedAfter = async (move: () => unknown) => {
    fetch.mockRejectedValueOnce(new Error('lost'))
    await list.renew()
    fetch.mockClear()
    move()
    fireEvent.scroll(area)
    await moments.networkBack.run()
    return fetch.mock.calls.length > 0
  }
  expect(await renewedAfter(() => handle.current?.scrollTo(50))).toBe(true)
  expect(await renewedAfter(() => Object.assign(area, { scrollTop: 70 }))).toBe(false)
})

test('a list that begins anew is shown from its first row on, one that is refreshed where it was', async () => {
  for (const [load, place] of [
    ['refresh', 900],
    ['renew', 0],
  ] as const) {
    area.scrollTop = 900
    fireEvent.scroll(area)
    await act(() => list[load]())
    expect(area.scrollTop).toBe(place)
  }
})

test('rows that do not fill the view bring the next page, also after a renewal', async () => {
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(PAGE * ROW + 1)
  for (const load of ['refresh', 'renew'] as const) {
    await list[load]()
    expect(list.state.items).toHaveLength(PAGE)
    await pass()
    expect(list.state.items).toHaveLength(2 * PAGE)
  }
})

test('a pull from the top loads the list anew, a short one does not, also when the touched row has gone', () => {
  const refresh = vi.spyOn(list, 'refresh')
  const pull = (way: number) => {
    const at = (clientY: number) => ({ touches: [{ clientX: 0, clientY }] })
    const row = area.appendChild(document.createElement('p'))
    fireEvent.touchStart(row, at(0))
    for (const part of [0.5, 1]) fireEvent.touchMove(row, at(way * part))
    row.remove()
    fireEvent.touchEnd(row, { changedTouches: [{ clientX: 0, clientY: way }] })
    return refresh.mock.calls.length
  }
  expect([pull(60), pull(200)]).toEqual([0, 1])
})

test('a first load that has failed can be tried again', async () => {
  const fetch = vi.fn(async () => ({ items: [{ id: 777 }], hasMore: false }))
  fetch.mockRejectedValueOnce(new Error('lost'))
  const lost = new PagedListNotifier<{ id: number }>({
    signal: new AbortController().signal,
    identity: ({ id }) => id,
    fetch,
  })
  render(<PagedListView list={lost}>{({ id }) => <p>{id}</p>}</PagedListView>)
  await pass()
  await tap('重新加载')
  screen.getByText('777')
})
