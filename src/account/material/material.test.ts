import { expect, test, vi } from 'vitest'
import * as crop from '~/media/crop/cropImageFile'
import * as pictures from '~/media/pictures/pickImages'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import * as toast from '~/ui/feedback/toast'
import { materialApi, VideoAuthRecord } from './materialApi'
import { canSubmit, refusalOf, VideoAuthApplyNotifier } from './VideoAuthApplyNotifier'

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

test('whoever has left the page by then reads that their film was not handed in', async () => {
  const left = new AbortController()
  const told = vi.spyOn(toast, 'showToast').mockImplementation(() => {})
  vi.spyOn(materialApi, 'videoAuthInfo').mockResolvedValue(VideoAuthRecord.make({ picStatus: 'Reject' }))
  vi.spyOn(pictures, 'pickOneImage').mockResolvedValue('photo')
  vi.spyOn(crop, 'cropImageFile').mockResolvedValue('photo')
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockImplementation(async () => {
    left.abort()
    throw new Error('照片上传失败')
  })
  const form = new VideoAuthApplyNotifier(left.signal)
  await form.loadVideoAuthRecord()
  await form.pickPhoto()
  await form.submit()
  expect(told.mock.calls.map(([text]) => text)).toEqual(['照片上传失败'])
})

test('a photo that is chosen while another is on its way waits for the next time', async () => {
  vi.spyOn(toast, 'showToast').mockImplementation(() => {})
  vi.spyOn(materialApi, 'videoAuthInfo').mockResolvedValue(VideoAuthRecord.make({ picStatus: 'Reject' }))
  vi.spyOn(pictures, 'pickOneImage').mockResolvedValue('photo')
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockImplementation(async (path) => `key ${path}`)
  const cut = vi.spyOn(crop, 'cropImageFile').mockResolvedValueOnce('first').mockResolvedValueOnce('second')
  const apply = vi.spyOn(materialApi, 'apply').mockImplementation(async () => {
    await form.pickPhoto()
    return null
  })
  const form = new VideoAuthApplyNotifier(new AbortController().signal)
  await form.loadVideoAuthRecord()
  await form.pickPhoto()
  await form.submit()
  expect(apply.mock.calls.map(([{ pic }]) => pic)).toEqual(['key first'])
  expect([cut.mock.calls.length, form.state.newPhotoPath, form.state.submitting]).toEqual([
    2,
    'second',
    false,
  ])
})
