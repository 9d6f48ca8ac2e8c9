import { beforeEach, expect, test, vi } from 'vitest'
import { refused } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { AppUpdateManager } from './AppUpdateManager'
import { CheckVersionResult } from './CheckVersionResult'
import { downloadApk, downloadUpdate, isApkAddress, readDownload } from './downloadApk'

vi.mock(import('~/core/editions'), async (original) => {
  const editions = await original()
  const edition = editions.currentEdition()
  const hosts = { api: 'https://api.own.example/v1/', cdn: 'https://cdn.own.example/', web: '' }
  return { ...editions, currentEdition: () => ({ ...edition, urls: { ...edition.urls, ...hosts } }) }
})

let phone: FakePlatform
beforeEach(() => {
  phone = installFakePlatform()
})

test.each([
  [' Force ', true],
  ['Recommend', false],
  ['force', null],
  ['None', null],
  ['', null],
])('the update type "%s" offers: forced %o', (updateType, isForce) => {
  const manager = new AppUpdateManager()
  const result = CheckVersionResult.make({ updateType })
  manager.checkAppUpdate(result)
  expect(manager.state).toEqual(isForce === null ? null : { result, isForce })
})

test.each([
  ['https://cdn.own.example/app.apk', true, true],
  ['http://cdn.own.example/app.apk', false, false],
  ['https://cdn.own.example.evil.example/app.apk', false, true],
  ['https://cdn.own.example@evil.example/app.apk', false, true],
  ['https://cdn.own.example:8443/app.apk', false, true],
  ['file:///sdcard/app.apk', false, false],
  ['app.apk', false, false],
])('%s: anybody may name it %o, the service as its update %o', async (address, allowed, updates) => {
  phone.channels.answer('native_bridge', 'apk.download', { enqueued: true })
  expect(isApkAddress(address)).toBe(allowed)
  expect(await downloadApk(address)).toBe(allowed)
  expect(phone.channels.calls.length).toBe(allowed ? 1 : 0)
  expect(await downloadUpdate({ installUrl: address, md5Code: '', newVersion: '' })).toBe(updates)
})

test.each([
  [{ enqueued: false, cached: true }, true],
  [{ enqueued: 'true' }, false],
  [null, false],
  [refused('busy'), false],
])('the native answer %o counts as started: %o', async (answer, started) => {
  phone.channels.answer('native_bridge', 'apk.download', answer)
  const update = { installUrl: ' https://cdn.own.example/a.apk ', md5Code: ' abc ', newVersion: '' }
  expect(await downloadUpdate(update)).toBe(started)
  expect(phone.channels.calls[0]?.args).toEqual({
    url: 'https://cdn.own.example/a.apk',
    md5Code: 'abc',
    newVersion: '',
  })
})

test('answers the native side when a package has arrived', async () => {
  await downloadApk('https://cdn.own.example/a.apk')
  const args = { path: '/a.apk', fileSize: '1024', cached: 'TRUE' }
  const call = { module: 'apk', method: 'downloadCompleted', arguments: args }
  expect(await phone.channels.callApp('native_bridge', 'dispatch', call)).toBe(true)
  expect(readDownload(args)).toEqual({ path: '/a.apk', fileSize: 1024, md5Code: '', cached: true })
})
