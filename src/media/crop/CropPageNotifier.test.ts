import { beforeEach, expect, test, vi } from 'vitest'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { showToast } from '~/ui/feedback/toast'
import { CropPageNotifier } from './CropPageNotifier'

vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))

let phone: FakePlatform
let closed: AbortController
let page: CropPageNotifier
const close = vi.fn<(path: string | null) => void>()
const make = (name: string) => phone.files.create(name, new Blob(['x'])).path
const asked = (method: string) => phone.channels.calls.filter((call) => call.method === method)

beforeEach(async () => {
  vi.stubGlobal('cancelAnimationFrame', () => {})
  vi.mocked(showToast).mockReset()
  close.mockReset()
  phone = installFakePlatform({ name: 'ohos' })
  phone.channels.answer('imagecropper', 'sampleImage', () => make('sample.jpg'))
  phone.channels.answer('imagecropper', 'cropImage', () => make('crop.jpg'))
  closed = new AbortController()
  page = new CropPageNotifier({ path: 'photo', size: 500, quality: 85 }, closed.signal, close)
  await page.load()
  page.crop.lay({ width: 400, height: 400 }, { width: 1080, height: 1080 })
})

test('cuts from a copy that is sharp enough, and cleans up', async () => {
  await Promise.all([page.confirm(), page.confirm()])
  expect(asked('sampleImage').map(({ args }) => args)).toEqual([
    { path: 'photo', maximumWidth: 1080, maximumHeight: 1080 },
    { path: 'photo', maximumWidth: 1200, maximumHeight: 1200 },
  ])
  const [crop] = asked('cropImage').map(({ args }) => args as Record<string, unknown>)
  expect(crop).toMatchObject({ left: expect.closeTo(0.05), bottom: expect.closeTo(0.95), scale: 1, angle: 0 })
  expect(phone.files.exists(String(crop?.path))).toBe(false)
  // No picture can be compressed in this test, so the uncompressed piece is the result.
  expect(close).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/crop\.jpg$/))
})

test('stays open when the cut fails, and can be left only then', async () => {
  phone.channels.answer('imagecropper', 'cropImage', null)
  const confirming = page.confirm()
  page.leave()
  expect(close).not.toHaveBeenCalled()
  await confirming
  expect(showToast).toHaveBeenCalledWith('裁剪失败，请重试')
  expect(page.state).toMatchObject({ processing: false })
  page.leave()
  expect(close).toHaveBeenCalledExactlyOnceWith(null)
})

test('tells of a picture that cannot be read', async () => {
  phone.channels.answer('imagecropper', 'sampleImage', '')
  page = new CropPageNotifier({ path: 'broken', size: 500, quality: 85 }, closed.signal, close)
  await page.load()
  expect(page.state).toEqual({ url: null, loading: false, processing: false })
})
