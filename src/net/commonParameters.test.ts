import { expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { BoxValue } from '~/platform/Platform'
import { buildCommonParams } from './commonParameters'
import {
  initApiVersion,
  initChannel,
  initChannelCodes,
  initRequestHeaderInfo,
  initUserAgent,
} from './identity'

const ids = { uuid: 'ab-1', msa_oaid: 'oaid', android_id: 'aid', operator_id: '46002', session_id: 's1' }

async function parameters(name: 'android' | 'ohos', stored: Record<string, BoxValue>) {
  const phone = installFakePlatform({
    name,
    boxes: { user_data: { ...ids, ...stored } },
    device: { manufacturer: '小 米', model: 'Mi_11 (Pro+)/中', osVersion: '14' },
    appVersion: '2.3.0',
  })
  const codes = { getChannelCode: ' f1 ', getExternalChannel: 'e1', getInnerChannel: 'c1' }
  for (const [method, code] of Object.entries(codes)) {
    phone.channels.answer('native_bridge', `channel.${method}`, code)
  }
  phone.channels.answer('app_channel', 'getChannel', 'store')
  phone.channels.answer('native_header', 'getDeviceId', 'ohos-id')
  KeyValueStore.reset()
  await KeyValueStore.instance()
  initApiVersion()
  await Promise.all([initChannel(), initChannelCodes(), initRequestHeaderInfo()])
  initUserAgent()
  vi.spyOn(Date, 'now').mockReturnValue(1_767_225_600_000)
  const { h, ...rest } = buildCommonParams()
  expect(h).toBe('1767225600000')
  return rest
}

const always = { t: 'A', a: 'R', v: '2.3.0.1', s: 's1', p: 'C1', p2: 'C1_1', u: '' }
const userAgent = 'Mozilla%2F5.0%20(Linux%3B%20Android%2014)%20AppleWebKit%2F537.36'
const afterConsent = {
  d: '%E5%B0%8F%20%E7%B1%B3',
  m: 'Mi_11 Pro中',
  f: 'f1',
  e: 'e1',
  i: 'AB-1',
  w: 'oaid',
  aid: 'aid',
  o: '14',
  c: 'c1',
  r: 'M',
  u: userAgent,
}

test('the device is told of only after the consent, the browser text not in audit mode', async () => {
  expect(await parameters('android', {})).toEqual(always)
  expect(await parameters('android', { has_agreed_privacy: true })).toEqual({ ...always, ...afterConsent })
  const audited = await parameters('android', { has_agreed_privacy: true, is_audit_mode: true })
  expect(audited).toEqual({ ...always, ...afterConsent, u: '' })
  const unknownCarrier = await parameters('android', { has_agreed_privacy: true, operator_id: '46011' })
  expect(unknownCarrier).not.toHaveProperty('r')
})

test('HarmonyOS', async () => {
  const { u, ...same } = always
  expect(await parameters('ohos', {})).toEqual({ ...same, t: 'O' })
  expect(await parameters('ohos', { has_agreed_privacy: true })).toMatchObject({ i: 'ohos-id', c: 'c1' })
})
