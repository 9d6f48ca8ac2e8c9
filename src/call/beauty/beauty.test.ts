import { beforeEach, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { toastQueue } from '~/ui/feedback/toast'
import { beautySettings, levelsOf } from './BeautyNotifier'
import { BeautyPreviewNotifier } from './BeautyPreviewNotifier'
import { beautify } from './beautify'

let phone: FakePlatform
const levels = () => levelsOf(beautySettings().state)

async function start({ sex = '', stored = {}, name = 'android' as 'android' | 'ohos' } = {}) {
  phone = installFakePlatform({
    name,
    boxes: { user_data: { sex }, settings: { beauty_panel_config: JSON.stringify(stored) } },
  })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  userScope.end()
}
beforeEach(() => {
  inCallProvider.set(false)
  return start()
})

test.each([
  ['FEMALE', 0.8, 'makeupBaicha'],
  ['Male', 0.5, 'makeupNuannan'],
  ['', 0.5, 'makeupNuannan'],
])('beauty is on from the first call, as fits the sex "%s"', async (sex, smooth, makeup) => {
  await start({ sex })
  expect(levels()).toEqual({ smooth, whiten: 0.3, sharpen: 0 })
  expect(beautySettings().state.selectedItems).toEqual({ makeup })
})

test('a slider that moves while the settings are read takes nothing away from them', async () => {
  const stored = {
    enabled: true,
    primaryValues: { beautyWhiten: 0.7, beautySmooth: 'much', beautyClear: 0.2, unheardOf: 1 },
    selectedItems: { beauty: 'beautySmooth', shape: 'beautySmooth', unheardOf: 'none' },
  }
  await start({ stored })
  await Promise.all([
    beautySettings().setIntensity('beautySmooth', 1.4),
    beautySettings().setIntensity('beautySharpen', 0.1),
  ])
  userScope.end()
  await beautySettings().load()
  expect(levels()).toEqual({ smooth: 1, whiten: 0.7, sharpen: 0.2 })
  const { primaryValues, selectedItems } = beautySettings().state
  expect(primaryValues).not.toHaveProperty('unheardOf')
  expect(selectedItems).toEqual({ makeup: 'makeupNuannan', beauty: 'beautySmooth' })

  await start({ stored: { ...stored, enabled: 'true' } })
  await beautySettings().load()
  expect(levels()).toEqual({ smooth: 0, whiten: 0, sharpen: 0 })
})

test('where a picture cannot be changed, the camera’s own is shown, and the user is told', async () => {
  const camera = new EventTarget() as MediaStreamTrack
  const { signal } = new AbortController()
  expect(await beautify(camera, signal)).toBe(camera)
  expect(beautySettings().state.unsupported).toBe(true)
  await start({ name: 'ohos' })
  expect(await beautify(camera, signal)).toBe(camera)
  expect(beautySettings().state.unsupported).toBe(false)
})

test('the preview has the camera only while it is looked at and nobody calls', async () => {
  const toast = vi.spyOn(toastQueue, 'enqueue')
  const page = new AbortController()
  const open = async () => {
    const preview = new BeautyPreviewNotifier(page.signal)
    await preview.start()
    return preview
  }
  const outcome = ({ state }: BeautyPreviewNotifier) => [
    state.phase,
    phone.cameraOn,
    toast.mock.lastCall?.[0],
  ]

  inCallProvider.set(true)
  expect(outcome(await open())).toEqual(['over', false, '正在通话中，请稍后再试'])
  inCallProvider.set(false)
  phone.permissions.table.camera = 'permanentlyDenied'
  expect(outcome(await open())).toEqual(['over', false, '未获取相机权限'])
  phone.permissions.table.camera = 'granted'
  phone.cameraOpens = Promise.reject(new Error('In use elsewhere'))
  expect(outcome(await open())).toEqual(['failed', false, '启动美颜预览失败'])

  phone.cameraOpens = Promise.resolve()
  for (const leave of [() => inCallProvider.set(true), () => phone.lifecycle.emit('paused')]) {
    inCallProvider.set(false)
    const preview = await open()
    expect(outcome(preview).slice(0, 2)).toEqual(['shown', true])
    leave()
    expect(outcome(preview).slice(0, 2)).toEqual(['over', false])
  }

  const opening = open()
  page.abort()
  await opening
  expect(phone.cameraOn).toBe(false)
})
