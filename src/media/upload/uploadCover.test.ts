import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import * as toast from '~/ui/feedback/toast'
import { ObjectStorageUploader } from './ObjectStorageUploader'
import { uploadCover } from './uploadCover'

vi.mock('~/platform/pictures', () => ({
  async readPicture(file: Blob) {
    if ((await file.text()) !== 'a photo') throw new Error('No picture')
    return { width: 1, height: 1, close() {} }
  },
  paintJpeg: async () => new Blob(['pixels']),
}))

test.each([
  ['a photo', 'key', undefined],
  ['a photo', null, '图片上传失败'],
  ['half of it', 'key', '图片无法读取，请换一张'],
])('of "%s", stored as %s, the user reads %s', async (bytes, key, text) => {
  const { files } = installFakePlatform()
  const { path } = files.create('a.jpg', new Blob([bytes]))
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockResolvedValue(key)
  const showToast = vi.spyOn(toast, 'showToast').mockReset()
  await uploadCover(path, new AbortController().signal)
  expect(showToast.mock.lastCall?.[0]).toBe(text)
  expect(files.count, 'neither the picked file nor its copy stays').toBe(0)
})
