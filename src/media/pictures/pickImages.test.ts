import { beforeEach, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { showToast } from '~/ui/feedback/toast'
import { mediaPermissions } from './mediaPermissions'
import { pickImages, pickVideoFromAlbum } from './pickImages'

vi.mock('~/ui/dialogs/showActionSheet', () => ({ showActionSheet: vi.fn() }))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))
vi.mock('~/ui/permissions/showPermissionNotice', () => ({ showPermissionNotice: () => () => {} }))

const choose = (text: string) =>
  vi.mocked(showActionSheet).mockImplementation(async (items) => {
    await items.find((item) => item.text === text)?.action?.()
  })

beforeEach(() => {
  vi.mocked(showToast).mockReset()
  vi.mocked(showActionSheet).mockReset()
  inCallProvider.set(false)
})

test.each([
  ['12', 'image', 'storage'],
  ['', 'image', 'storage'],
  ['13', 'image', 'photos'],
  ['14.1', 'video', 'videos'],
] as const)('Android "%s" asks for %s by the permission for %s', async (osVersion, kind, permission) => {
  installFakePlatform({ device: { osVersion } })
  expect(await mediaPermissions(kind)).toEqual([permission])
})

test('pictures come from the albums, each once, or from the camera', async () => {
  const { files } = installFakePlatform()
  const [a, b] = [files.create('a.jpg', new Blob()), files.create('b.jpg', new Blob())]
  files.picks.push([a, b, a])
  files.photo = files.create('photo.jpg', new Blob())
  choose('从相册选择')
  expect(await pickImages(9)).toEqual([a.path, b.path])
  choose('拍照')
  expect(await pickImages(9)).toEqual([files.photo.path])
})

test('a film comes from the albums or from the camera', async () => {
  const { files } = installFakePlatform()
  files.picks.push([files.create('a.mp4', new Blob())])
  files.video = files.create('film.mp4', new Blob())
  choose('从相册选择')
  expect(await pickVideoFromAlbum()).toMatch(/a\.mp4$/)
  expect(await pickVideoFromAlbum()).toBeNull()
  choose('录像')
  expect(await pickVideoFromAlbum()).toBe(files.video.path)
})

test('a refusal is explained and opens nothing', async () => {
  const phone = installFakePlatform({ permissions: { photos: 'denied' } })
  expect(await pickImages(1)).toEqual([])
  expect(showToast).toHaveBeenCalledExactlyOnceWith('请先开启相册权限')
  expect(showActionSheet).not.toHaveBeenCalled()

  phone.permissions.table.photos = 'limited'
  phone.permissions.table.camera = 'denied'
  choose('拍照')
  expect(await pickImages(1)).toEqual([])
  expect(showToast).toHaveBeenLastCalledWith('请先开启相机权限')

  // The phone's own camera app, which its browsers open, doesn't need what was refused to the page.
  phone.asksForCamera = false
  phone.files.photo = phone.files.create('photo.jpg', new Blob())
  expect(await pickImages(1)).toEqual([phone.files.photo.path])
})

test('who can choose nothing, because the code for it was lost, reads so', async () => {
  const { files } = installFakePlatform()
  vi.spyOn(files, 'pick').mockRejectedValue(new TypeError('Failed to fetch dynamically imported module'))
  choose('从相册选择')
  expect([await pickImages(1), await pickVideoFromAlbum()]).toEqual([[], null])
  expect(vi.mocked(showToast).mock.calls.map(([text]) => text)).toEqual(
    Array(2).fill('网络连接失败，请检查网络设置'),
  )
})

test('during a call there is no camera to choose', async () => {
  const { files } = installFakePlatform()
  files.picks.push([files.create('a.jpg', new Blob())])
  inCallProvider.set(true)
  expect(await pickImages(1)).toHaveLength(1)
  expect(showActionSheet).not.toHaveBeenCalled()
})

test('HarmonyOS picks by itself', async () => {
  const phone = installFakePlatform({ name: 'ohos' })
  expect(await pickImages(1)).toEqual([])
  phone.channels.answer('native_photo_picker', 'pickPhotos', ['a', '', 3, 'b'])
  expect(await pickImages(0)).toEqual(['a', 'b'])
  expect(phone.channels.calls.at(-1)?.args).toEqual({ type: 'image', maxCount: 1, needCompress: true })
})
