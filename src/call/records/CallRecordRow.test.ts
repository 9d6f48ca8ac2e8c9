import { expect, test } from 'vitest'
import { shortText } from '~/ui/helpers/text'
import { callResultText } from './CallRecordRow'
import { SingleCallRecord } from './SingleCallRecord'

test('a call says how it ended and how long it was', () => {
  const call = SingleCallRecord.make({ callLogType: '已接通', duration: 65 })
  expect(callResultText(call)).toBe('[已接通 01:05]')
  expect(callResultText({ ...call, duration: 0 })).toBe('[已接通]')
  const names = ['一二三四五六七八', '一二三四五六七八九', '一二三四五六七😀', '一二三四五六七😀九']
  expect(names.map((name) => shortText(name, 8))).toEqual([
    '一二三四五六七八',
    '一二三四五六七八…',
    '一二三四五六七😀',
    '一二三四五六七😀…',
  ])
})
