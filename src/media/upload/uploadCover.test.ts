import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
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
  ['a photo', async () => 'key', 'key'],
  ['a photo', () => Promise.reject(new Error('图片上传失败')), '图片上传失败'],
  ['half of it', async () => 'key', '图片无法读取，请换一张'],
])('%s, and %s, gives "%s"', async (bytes, upload, outcome) => {
  const { files } = installFakePlatform()
  const { path } = files.create('a.jpg', new Blob([bytes]))
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockImplementation(upload)
  const end = await uploadCover(path, new AbortController().signal).catch((error) => error.message)
  expect(end).toBe(outcome)
  expect(files.count, 'neither the picked file nor its copy stays').toBe(0)
})
