import { describe, expect, test } from 'vitest'
import { moments } from '~/core/moments'
import { TransportError } from '~/net/TransportError'
import { soon } from '~/testing/soon'
import { PagedListNotifier, type PagedListOptions } from './PagedListNotifier'
import type { PagedData } from './PagedListState'
import { rowsOf } from './rowsOf'

interface Row {
  id: number
}
interface Visit {
  id: number
  who: number
  count: number
}
const visit = (who: number, count: number): Visit => ({ id: 0, who, count })
const rows = (from: number, to: number): Row[] =>
  Array.from({ length: to - from }, (_, index) => ({ id: from + index }))
const ids = (list: PagedListNotifier<Row>) => list.state.items.map((row) => row.id)

/** A list whose server answers only when the test says so. Its pages may say where the next one begins. */
function listOf(
  options: Partial<PagedListOptions<Row, PagedData<Row>>> = {},
  { error, ...own }: { next?: number; error?: Error } = {},
) {
  const asked: {
    offset: number
    answer: (page: Omit<PagedData<Row>, 'offset'>) => void
    fail: () => void
  }[] = []
  const owner = new AbortController()
  const list = new PagedListNotifier<Row>({
    signal: owner.signal,
    identity: (row) => row.id,
    fetch: (offset) =>
      new Promise((answer, reject) =>
        asked.push({ offset, answer, fail: () => reject(error ?? new Error('offline')) }),
      ),
    ...options,
  })
  const load = async (
    action: 'initial' | 'refresh' | 'loadMore',
    items: Row[] | null,
    meanwhile = () => {},
  ) => {
    const done = list.load(action)
    const request = asked.at(-1)!
    meanwhile()
    if (items) request.answer({ items, hasMore: true, ...own })
    else request.fail()
    await done
    return request.offset
  }
  return { list, load, asked, owner }
}

test('pages join, and the offset counts rows', async () => {
  const { list, load } = listOf()
  expect([list.state.offset, list.state.hasMore, list.state.canLoadMore]).toEqual([0, true, false])
  expect(await load('initial', rows(0, 20))).toBe(0)
  expect(await load('loadMore', rows(20, 40))).toBe(20)
  expect([list.state.items.length, list.state.offset]).toEqual([40, 40])
  expect(await load('refresh', rows(0, 5))).toBe(0)
  expect([list.state.items.length, list.state.offset, list.state.action]).toEqual([5, 5, 'refresh'])
})

test.each<[string, PagedListOptions<Visit, PagedData<Visit>>['identity']]>([
  ['without an id', undefined],
  ['whose id the service leaves out', ({ id }) => id],
  ['of which it leaves out a part', ({ who, id }) => [who, id]],
])('rows %s stay apart, and one that the next page repeats stands there once', async (_, identity) => {
  const pages = [
    [visit(8, 3), visit(9, 1), visit(8, 2), visit(8, 2)],
    [visit(8, 2), visit(8, 1)],
  ]
  const list = new PagedListNotifier<Visit>({
    signal: new AbortController().signal,
    identity,
    fetch: async (offset) => ({ items: pages[offset > 0 ? 1 : 0] ?? [], hasMore: offset === 0 }),
  })
  await list.load()
  await list.loadMore()
  const counts = () => list.state.items.map(({ who, count }) => who * 10 + count)
  expect(counts()).toEqual([83, 91, 82, 82, 81])
  const keys = () => list.state.items.map(list.identity)
  const before = keys()
  expect(new Set(before).size).toBe(5)
  list.updateItems((row) => (row.count === 2 ? { ...row, count: 7 } : row))
  expect([counts(), keys()]).toEqual([[83, 91, 87, 87, 81], before])
})

test('rows of an earlier run stand until newer ones have come, whatever the first load is called', async () => {
  const kept = { items: rows(0, 3), hasMore: true, offset: 3 }
  const { list, load } = listOf({ kept })
  list.removeItems((row) => row.id === 0)
  expect([ids(list), list.state.action, list.state.canLoadMore]).toEqual([[1, 2], null, false])
  await load('initial', null, () => expect([ids(list), list.state.isBusy]).toEqual([[1, 2], true]))
  expect([ids(list), list.state.failed]).toEqual([[1, 2], true])
  await load('refresh', rows(5, 7))
  expect([ids(list), list.state.canLoadMore]).toEqual([[5, 6], true])
})

test.each([
  ['the network is back', 'networkBack', undefined],
  ['the service is back', 'heartbeat', new TransportError('badResponse', { status: 503 })],
] as const)('rows of an earlier run are replaced once %s, and then no more', async (_, moment, error) => {
  const { list, load, asked } = listOf({ kept: { items: rows(0, 3), hasMore: true, offset: 0 } }, { error })
  await load('initial', null)
  await load('loadMore', null)
  list.scrolled()
  void moments[moment].run()
  expect(asked).toHaveLength(3)
  asked[2]!.answer({ items: rows(5, 7), hasMore: true })
  await soon(() => expect(ids(list)).toEqual([5, 6]))

  await load('refresh', null)
  void moments[moment].run()
  expect(asked).toHaveLength(4)
})

test('the rows of a filter that was changed offline are replaced once the network is back, also after a scroll', async () => {
  const { list, load, asked } = listOf()
  await load('initial', rows(0, 3))
  const filtered = list.beginAnew()
  await Promise.resolve()
  asked[1]!.fail()
  await filtered
  list.scrolled()
  void moments.networkBack.run()
  asked[2]!.answer({ items: rows(5, 7), hasMore: true })
  // They begin at the top, wherever the user has scrolled to.
  await soon(() => expect([ids(list), list.state.data?.beginnings]).toEqual([[5, 6], 1]))
})

test('whoever comes to the end of the rows of an earlier run sees nobody twice: the first page replaces them', async () => {
  const { list, load } = listOf({ kept: { items: rows(0, 3), hasMore: true, offset: 3 } })
  await load('initial', null)
  expect(await load('loadMore', rows(5, 7))).toBe(0)
  expect(ids(list)).toEqual([5, 6])
  expect(await load('loadMore', rows(7, 8))).toBe(2)
  expect(ids(list)).toEqual([5, 6, 7])
})

test('a list without rows leaves the next try to its view, which shows the failure', async () => {
  const { list, load, asked } = listOf()
  await load('initial', [])
  const renewed = list.renew()
  asked[1]!.fail()
  await renewed
  expect(list.state.failed).toBe(true)
  void moments.networkBack.run()
  expect(asked).toHaveLength(2)
})

describe('a renewal', () => {
  const newer = { items: rows(1, 8), hasMore: true }
  async function renewing() {
    const all = listOf()
    await all.load('initial', rows(0, 3))
    return { ...all, renewed: all.list.renew() }
  }

  test('is dropped once the user scrolls, who can go on at once; others have it, with what has changed', async () => {
    for (const scrolls of [true, false]) {
      const { list, load, asked, renewed } = await renewing()
      list.removeItems((row) => row.id === 1)
      if (scrolls) {
        list.scrolled()
        expect(await load('loadMore', rows(3, 5))).toBe(2)
      }
      asked[1]!.answer(newer)
      await renewed
      expect(ids(list)).toEqual(scrolls ? [0, 2, 3, 4] : [2, 3, 4, 5, 6, 7])
    }
  })

  test.each(['refresh', 'reloadChanged', 'beginAnew'] as const)(
    'gives way to a %s, which comes also when the user scrolls',
    async (wish) => {
      const { list, asked, renewed } = await renewing()
      const wished = list[wish]()
      list.scrolled()
      asked[1]!.answer(newer)
      await renewed
      expect(ids(list)).toEqual([0, 1, 2])
      asked[2]!.answer({ items: rows(20, 22), hasMore: true })
      await wished
      expect([ids(list), list.state.isBusy]).toEqual([[20, 21], false])
    },
  )

  test('that is asked for during a refresh comes after it, and is made good if it fails', async () => {
    const { list, load, asked } = listOf()
    await load('initial', rows(0, 3))
    await load('refresh', rows(0, 3), () => void list.renew())
    await soon(() => expect(asked).toHaveLength(3))
    asked[2]!.fail()
    await soon(() => {
      void moments.networkBack.run()
      expect(asked).toHaveLength(4)
    })
    asked[3]!.answer(newer)
    await soon(() => expect(ids(list)).toEqual([1, 2, 3, 4, 5, 6, 7]))
  })
})

test('a cursor comes with each page', async () => {
  const { list, load } = listOf({}, { next: 7 })
  await load('initial', rows(0, 3))
  list.removeItems((row) => row.id === 0)
  expect(await load('loadMore', [])).toBe(7)
})

test('once all loaded rows have been removed, those come that follow them', async () => {
  const { list, load, asked } = listOf()
  await load('initial', rows(0, 3))
  list.removeItems(() => true)
  asked[1]!.answer({ items: rows(3, 6), hasMore: false })
  await soon(() => expect(ids(list)).toEqual([3, 4, 5]))
  list.removeItems(() => true)
  expect(asked).toHaveLength(2)
})

test('one load at a time, and a failure keeps the rows', async () => {
  const { list, load, asked } = listOf()
  await load('initial', null)
  expect([list.state.failed, list.state.isBusy]).toEqual([true, false])
  expect(list.state.error).toBeInstanceOf(Error)
  expect(list.state.data).toBeNull()

  const first = list.reload()
  expect(list.state).toMatchObject({ data: null, action: 'initial', isBusy: true })
  const second = list.refresh()
  expect(asked).toHaveLength(2)
  asked[1]!.answer({ items: rows(0, 20), hasMore: true })
  await Promise.all([first, second])

  await load('loadMore', null)
  expect([list.state.items.length, list.state.offset, list.state.action]).toEqual([20, 20, 'loadMore'])
  expect(await load('loadMore', rows(20, 21))).toBe(20)
})

test('what changes while a load runs is asked for once after it', async () => {
  const { list, asked } = listOf()
  const answer = (at: number, items: Row[]) => asked[at]!.answer({ items, hasMore: false })
  void list.load()
  const changes = [list.reloadChanged(), list.reloadChanged()]
  answer(0, rows(0, 1))
  await soon(() => expect(asked).toHaveLength(2))
  answer(1, rows(0, 2))
  await Promise.all(changes)
  expect([asked.length, list.state.items.length]).toEqual([2, 2])
})

test.each([
  ['refresh', rows(0, 4), [9, 0, 2, 3], 3],
  ['initial', rows(0, 4), [9, 0, 2, 3], 3],
  ['loadMore', rows(3, 6), [9, 0, 2, 3, 4, 5], 5],
  ['refresh', null, [9, 0, 2], 2],
  ['initial', null, [9, 0, 2], 2],
] as const)('rows changed during a %s stay changed', async (action, answer, left, offset) => {
  const { list, load } = listOf()
  await load('initial', rows(0, 3))
  await load(action, answer as Row[] | null, () => {
    list.removeItems((row) => row.id === 1)
    list.prependItem({ id: 9 })
  })
  expect(ids(list)).toEqual(left)
  expect(list.state.offset).toBe(offset)
})

test('live rows come on top once, also before the first load', async () => {
  const { list, load } = listOf()
  list.removeItems(() => true)
  list.prependItem({ id: 1 })
  list.prependItem({ id: 1 })
  expect(list.state).toMatchObject({ action: 'initial', isBusy: false, failed: false })
  expect([ids(list), list.state.hasMore]).toEqual([[1], false])
  // The server has the new row too, so its pages have moved by one.
  await load('refresh', rows(0, 3))
  list.prependItem({ id: 9 })
  await load('loadMore', rows(2, 5))
  expect(ids(list)).toEqual([9, 0, 1, 2, 3, 4])
})

test('a live row makes a refresh of the first load, and ends the report of a failure', async () => {
  const { list, load } = listOf()
  await load('initial', null, () => {
    list.prependItem({ id: 1 })
    expect(list.state).toMatchObject({ items: [{ id: 1 }], action: 'refresh', isBusy: true })
  })
  expect([ids(list), list.state.failed]).toEqual([[1], true])
  list.prependItem({ id: 2 })
  expect([ids(list), list.state.failed]).toEqual([[2, 1], false])
})

test('an answer after the end of the owner changes nothing', async () => {
  const { list, load, owner } = listOf()
  await load('initial', rows(0, 3), () => owner.abort())
  expect(list.state).toMatchObject({ data: null, action: 'initial', isBusy: true })
})

test.each([
  [9, [0, 2, 4, 6, 'insert', 8]],
  [8, [0, 2, 4, 6, 'insert']],
  [3, [0, 2, 'insert']],
])('of %i items in rows of two, with something after the eighth', (count, rows) => {
  expect(rowsOf(count, 2, 8)).toEqual(['top', ...rows, 'bottom'])
})
