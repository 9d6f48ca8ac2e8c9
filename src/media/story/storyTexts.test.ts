import { expect, test } from 'vitest'
import { formatClockDuration } from '~/ui/helpers/text'
import { currentSubtitleLine, StoryItem } from './StoryItem'
import { mergeRecent } from './StoryWorksList'
import {
  formatListenedShort,
  formatPlayCount,
  formatRemainingLong,
  historyProgressText,
  recentProgressText,
  storyProgressText,
} from './storyTexts'

test.each([
  [formatPlayCount, [9999, '9999'], [10_000, '1.0w'], [12_345, '1.2w'], [99_999, '10.0w'], [123_456, '12w']],
  [formatClockDuration, [-3, '00:00'], [75, '01:15'], [3599, '59:59'], [3725, '01:02:05']],
  [formatListenedShort, [45_000, '45秒'], [125_000, '2分5秒'], [3_725_000, '1小时2分']],
  [
    formatRemainingLong,
    ...[
      [0, '0分钟'],
      [30, '1分钟'],
      [1500, '25分钟'],
      [3600, '1小时1分钟'],
      [5400, '1小时30分钟'],
    ],
    ...[
      [86_460, '1天0小时1分钟'],
      [90_060, '1天1小时1分钟'],
    ],
  ],
] as [(value: number) => string, ...[number, string][]][])('%o', (format, ...cases) => {
  expect(cases.map(([value]) => format(value))).toEqual(cases.map(([, text]) => text))
})

test.each([
  [{ remainingDuration: 5400 }, '剩余1小时30分钟', '剩余1小时30分', '剩余1小时30分钟'],
  [{ audioDuration: 600, lastPlayDuration: 601_000 }, '继续收听', '已听到10分1秒', '剩余0分钟'],
  [{ audioDuration: 600, lastPlayDuration: 100_500 }, '剩余8分钟', '剩余8分20秒', '剩余8分钟'],
  [{ remainingDuration: 90, playEnd: true }, '已听完', '已听完', '已听完'],
  [{}, '继续收听', '继续收听', '剩余0分钟'],
])('how far the user has come in %j', (fields, ...texts) => {
  const item = StoryItem.make(fields)
  expect([storyProgressText(item), recentProgressText(item), historyProgressText(item)]).toEqual(texts)
})

test('the subtitle of a moment, and tags without empty ones', () => {
  const item = StoryItem.read({
    tags: [7, '', '治愈'],
    subtitle: [
      { play: 0, end: 5000, subtitle: '一' },
      { play: 5000, end: 9000, subtitle: '二' },
    ],
  })
  expect(item.tags).toEqual(['7', '治愈'])
  expect([0, 5000, 5001, 9001].map((at) => currentSubtitleLine(item, at)?.subtitle)).toEqual([
    '一',
    '一',
    '二',
    undefined,
  ])
})

test('what was heard just now stands before what the service knows', () => {
  const of = (ids: string) => Array.from(ids, (id) => StoryItem.make({ audioId: Number(id) }))
  const merged = (local: string, sent: string) =>
    mergeRecent(of(local), of(sent))
      .map(({ audioId }) => audioId)
      .join('')
  expect([merged('12', '23456'), merged('', '23'), merged('12', '')]).toEqual(['12345', '23', '12'])
})
