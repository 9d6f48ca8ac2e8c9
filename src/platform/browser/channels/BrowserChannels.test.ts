import { expect, it } from 'vitest'
import { FakePlatform } from '../../fake/FakePlatform'
import { BrowserChannels } from './BrowserChannels'
import { channelTable } from './channelTable'

const channels = () => new BrowserChannels(channelTable, new FakePlatform())
const bridge = (module: string, method: string) => ({ module, method, arguments: {} })

it('answers known methods and says so of the others', async () => {
  const native = channels()
  expect(await native.invoke('native_bridge', 'invoke', bridge('splash', 'hide'))).toBe(true)
  for (const [channel, method, args] of [
    ['nothing', 'x', null],
    ['toString', 'x', null],
    ['native_wechat', 'toString', null],
    ['native_bridge', 'invoke', bridge('nothing', 'x')],
    ['native_bridge', 'invoke', bridge('splash', 'x')],
  ] as const) {
    await expect(native.invoke(channel, method, args)).rejects.toMatchObject({ code: 'not-implemented' })
  }
})

it('gives the device one lasting id, also through the answer that comes by itself', async () => {
  const native = channels()
  const answer = new Promise((resolve) =>
    native.handle('sm_fraud', (method, args) => resolve([method, args])),
  )
  const id = await native.invoke('sm_fraud', 'getDeviceId')
  expect(id).toMatch(/^[0-9a-f]{32}$/)
  await native.invoke('sm_fraud', 'create', {})
  expect(await answer).toEqual(['onSuccess', { serverId: id }])
})

it('records and plays through the HarmonyOS channels', async () => {
  const phone = new FakePlatform()
  const native = new BrowserChannels(channelTable, phone)
  expect(await native.invoke('native_voice_sign', 'stopRecording')).toMatchObject({ success: false })
  await native.invoke('native_voice_sign', 'startRecording')
  const made = (await native.invoke('native_voice_sign', 'stopRecording')) as { path: string }
  expect(made).toMatchObject({ success: true, duration: 3 })
  expect(await native.invoke('native_story_audio', 'openUrl', { url: made.path })).toMatchObject({
    success: true,
    state: 'playing',
  })
  phone.audio.playError = new Error('No sound')
  await expect(native.invoke('native_story_audio', 'openUrl', { url: '' })).rejects.toMatchObject({
    name: 'ChannelError',
    message: 'No sound',
  })
})
