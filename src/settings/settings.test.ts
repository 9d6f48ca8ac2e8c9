import { expect, test, vi } from 'vitest'
import { initRequestHeaderInfo } from '~/net/identity'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { findMessageGuide } from './findMessageGuide'
import { formatCacheSize } from './formatCacheSize'
import { UserSettingsNotifier } from './UserSettingsNotifier'
import { settingsApi, UserSettings } from './userSettings'

test.each([
  [1023, '0 KB'],
  [1536, '1.5 KB'],
  [99.5 * 1024, '99.5 KB'],
  [150 * 1024, '150 KB'],
  [5 * 1024 ** 2, '5.0 MB'],
  [3000 * 1024 ** 3, '3000 GB'],
])('%i bytes are shown as %s', (bytes, text) => expect(formatCacheSize(bytes)).toBe(text))

test.each([
  ['HUAWEI', 'ALN-AL00', '华为手机及时收消息设置'],
  ['Xiaomi', 'Redmi K70', '小米手机及时收消息设置'],
  ['Google', 'Pixel 9', undefined],
])('%s %s has the guide %s', async (manufacturer, model, title) => {
  installFakePlatform({ device: { manufacturer, model } })
  await initRequestHeaderInfo()
  expect((await findMessageGuide())?.title).toBe(title)
})

test('a phone app knows the maker better than its web view', async () => {
  const phone = installFakePlatform({ device: { manufacturer: 'Google', model: 'PHK110' } })
  phone.channels.answer('native_header', 'getBrand', 'OPPO')
  await initRequestHeaderInfo()
  expect((await findMessageGuide())?.title).toBe('oppo手机及时收消息设置')
})

test('emptying the cache keeps a draft and a message that has still to be sent', async () => {
  const { files } = installFakePlatform()
  const [seen, draft] = ['seen.jpg', 'draft.jpg'].map((name) => files.create(name, new Blob([name])))
  await files.keep(draft?.path ?? '')
  await files.clearCache()
  expect([files.exists(seen?.path ?? ''), files.exists(draft?.path ?? ''), await files.cacheSize()]).toEqual([
    false,
    true,
    0,
  ])
})

test('a switch changes once the service has taken it', async () => {
  vi.spyOn(settingsApi, 'load').mockResolvedValue(UserSettings.missing)
  const update = vi.spyOn(settingsApi, 'update').mockRejectedValueOnce(new Error('refused'))
  const settings = new UserSettingsNotifier(new AbortController().signal)
  await settings.refresh()
  await expect(settings.save('hideLevel', true)).rejects.toThrow()
  expect(settings.state.data?.hideLevel).toBe(false)
  update.mockResolvedValue(null)
  await settings.save('hideLevel', true)
  expect(settings.state.data?.hideLevel).toBe(true)
  expect(update).toHaveBeenLastCalledWith({ hideLevel: 'True' })
})
