import { expect, test, vi } from 'vitest'
import { ClockInfoNotifier } from './ClockInfoNotifier'
import { CpSpaceNotifier, cpSpaceApi } from './CpSpaceNotifier'
import { awardProgress } from './CpTaskTab'
import { monthLabel, stepMonth, weeksOf } from './clockMonth'
import { progressOf, valueText } from './IntimacyDetailSheet'
import { ClockInfoBean, CpInfoBean, CpTaskBean, SingleClock, SingleCpTaskAward } from './spaceModels'

const march = new Date(2026, 2, 7)
const info = (clockMonth: string, clocks: Partial<SingleClock>[] = []) =>
  ClockInfoBean.make({ clockMonth, clockList: clocks.map((clock) => SingleClock.make(clock)) })

test.each([
  // A short month that begins on a Sunday; a long one that begins on a Saturday; December.
  ['2015-2', 4, 0, 28],
  ['2026-8', 6, 6, 31],
  ['2025-12', 5, 1, 31],
  // Where the year is no number, the present year counts.
  ['soon-3', 5, 0, 31],
])('the month %s has %i weeks', (month, weeks, blank, days) => {
  const grid = weeksOf(info(month), march)
  const cells = grid.flat()
  expect([grid.length, cells.findIndex(Boolean), cells.filter(Boolean).length]).toEqual([weeks, blank, days])
})

test('a day says who has clocked in, and which one is today', () => {
  const clocks = [
    { day: 5, femaleClocked: 'True' },
    { day: 6, maleClocked: 'True' },
    { day: 7, femaleClocked: 'True' },
    { day: 7, femaleClocked: 'True', maleClocked: 'True' },
    { day: 8, maleClocked: 'true' },
  ]
  const days = weeksOf(info('2026-3', clocks), march).flat()
  expect([5, 6, 7, 8].map((day) => days.find((one) => one?.day === day)?.clocked)).toEqual([
    ...['female', 'male', 'both', 'none'],
  ])
  expect(days.filter((day) => day?.isToday).map((day) => day?.day)).toEqual([7])
  expect(
    weeksOf(info('2026-4'), march)
      .flat()
      .some((day) => day?.isToday),
  ).toBe(false)
  expect(weeksOf(info('2026'), march)).toEqual([])
})

test('the arrows go as far as the months reach', () => {
  const months = (clockMonth: string) => ClockInfoBean.make({ clockMonth, monthList: ['2026-3', '2026-2'] })
  expect([stepMonth(months('2026-3'), 1), stepMonth(months('2026-3'), -1)]).toEqual(['2026-2', null])
  expect([stepMonth(months('2026-2'), 1), stepMonth(months('2025-1'), 1)]).toEqual([null, null])
  expect([monthLabel('2026-3'), monthLabel('2026')]).toEqual(['2026.3', '2026'])
})

test('the month asked for last is shown, whichever answer comes last', async () => {
  const answers = new Map<string, (info: ClockInfoBean) => void>()
  const fetch = vi
    .spyOn(cpSpaceApi, 'fetchCpClockInfo')
    .mockImplementation(({ month = 'now' }) => new Promise((resolve) => void answers.set(month, resolve)))
  const clock = new ClockInfoNotifier(8, new AbortController().signal)
  const loads = ['2026-2', '2026-1'].map((month) => clock.loadClockInfo(month))
  answers.get('2026-1')?.(info('2026-1'))
  answers.get('2026-2')?.(info('2026-2'))
  await Promise.all(loads)
  expect(clock.state.clockInfo?.clockMonth).toBe('2026-1')
  await clock.loadClockInfo('2026-1')
  expect(fetch).toHaveBeenCalledTimes(2)
})

test.each([
  [30, 100, 30, '当前亲密度30（还需70可升级）'],
  [120, 100, 100, '当前亲密度120'],
  [120, 0, 100, '当前亲密度120'],
])('%i of %i is %i %%: %s', (intimateNum, nextIntimateNum, progress, text) => {
  const state = CpInfoBean.make({ intimateNum, nextIntimateNum })
  expect([progressOf(state), valueText(state)]).toEqual([progress, text])
})

test.each([
  [0, 100, 5],
  [10, 100, 14],
  [150, 100, 100],
  [5, 0, 0],
])('an award with %i of %i has a bar of %i %%', (sweetValue, needSweetValue, percent) => {
  expect(awardProgress(SingleCpTaskAward.make({ sweetValue, needSweetValue }))).toBe(percent)
})

test('who tries again a tab that has failed gets the header of the sheet too', async () => {
  const info = vi.spyOn(cpSpaceApi, 'fetchCpInfo').mockRejectedValueOnce(new Error('no network'))
  vi.spyOn(cpSpaceApi, 'fetchCpTasks')
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValue(CpTaskBean.missing)
  const space = new CpSpaceNotifier(8, new AbortController().signal)
  await Promise.all([space.info.refresh(), space.tasks.refresh()])
  expect([space.info.state.phase, space.tasks.state.phase]).toEqual(['error', 'error'])
  info.mockResolvedValue(CpInfoBean.make({ meetDays: 40 }))
  await space.tasks.refresh()
  expect(space.info.state.data?.meetDays).toBe(40)
})
