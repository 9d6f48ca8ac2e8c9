import { expect, test } from 'vitest'
import { VideoAuthRecord } from './materialApi'
import { canSubmit, refusalOf } from './VideoAuthApplyNotifier'

const MB = 1024 * 1024

test.each([
  [5000, 30 * MB, 1080, 1200, null],
  [15_000, MB, 0, 0, null],
  [4999, MB, 1, 1, '5s'],
  [15_001, MB, 1, 1, '5s'],
  [9000, 30 * MB + 1, 1, 1, '5s'],
  [9000, MB, 1000, 1120, '1:1'],
  [9000, MB, 1000, 900, '1:1'],
])('a film of %i ms, %i bytes, %i × %i: %s', (duration, bytes, width, height, refusal) => {
  const said = refusalOf({ duration, width, height }, bytes)
  if (refusal) expect(said).toContain(refusal)
  else expect(said).toBeNull()
})

test('the first time photo and film have to be there, later one of them is enough', () => {
  const state = (picStatus: string, newPhotoPath: string | null, newVideoPath: string | null) => ({
    ...{ loading: false, submitting: false, newCoverPath: null, newPhotoPath, newVideoPath },
    record: VideoAuthRecord.make({ picStatus }),
  })
  expect([
    canSubmit(state('', 'a', null)),
    canSubmit(state('', 'a', 'b')),
    canSubmit(state('Reject', 'a', null)),
    canSubmit(state('Wait', null, null)),
  ]).toEqual([false, true, true, false])
})
