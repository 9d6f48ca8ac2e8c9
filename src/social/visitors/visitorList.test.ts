import { expect, test, vi } from 'vitest'
import { VisitorItem, VisitorListInfo } from './VisitorItem'
import { visitorApi, visitorList } from './visitorList'

test('each visit has a row, also where one person has come several times; a repeated row stands there once', async () => {
  const visit = (userId: number, visitCount: number, visitTime: string) =>
    VisitorItem.make({ userId, visitCount, visitTime })
  const pages = [
    [visit(8, 3, '刚刚'), visit(9, 1, '昨天'), visit(8, 2, '昨天'), visit(8, 2, '昨天')],
    [visit(8, 2, '昨天'), visit(8, 1, '3天前')],
  ]
  vi.spyOn(visitorApi, 'visitLog').mockImplementation(async ({ offset }) =>
    VisitorListInfo.make({ list: pages[offset > 0 ? 1 : 0] ?? [], hasMore: offset === 0 }),
  )
  const visitors = visitorList(new AbortController().signal)
  await visitors.load()
  await visitors.loadMore()
  expect(visitors.state.items.map(({ userId, visitCount }) => [userId, visitCount])).toEqual([
    ...[
      [8, 3],
      [9, 1],
      [8, 2],
      [8, 2],
    ],
    [8, 1],
  ])
})
