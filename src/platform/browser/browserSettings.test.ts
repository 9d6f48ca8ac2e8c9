import { expect, it, vi } from 'vitest'
import { readBrowserSettings } from './browserSettings'
import { fromUserAgent } from './readDeviceInfo'

it('remembers the settings of the address for the tab', () => {
  const kept = new Map<string, string>()
  const memory = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
  }
  const plain = { profile: '', platform: 'android', inPhoneApp: false, edition: '' }
  expect(readBrowserSettings('', memory)).toEqual(plain)
  const chosen = { profile: '2', platform: 'ohos', inPhoneApp: false, edition: 'nolo' }
  expect(readBrowserSettings('?profile=2&platform=ohos&edition=nolo', memory)).toEqual(chosen)
  expect(readBrowserSettings('?profile=', memory)).toEqual({ ...chosen, profile: '' })
  expect(readBrowserSettings('?platform=android', null)).toEqual(plain)
  expect(readBrowserSettings('?phone=ohos', null)).toEqual({ ...plain, platform: 'ohos', inPhoneApp: true })

  vi.stubEnv('VITE_API_URL', 'https://service.example/api/')
  const real = readBrowserSettings('?profile=3&platform=ohos&edition=nolo&phone=android', memory)
  expect(real).toEqual({ ...plain, inPhoneApp: true })
  vi.unstubAllEnvs()
})

it.each([
  [
    '(Linux; Android 14; Pixel 8 Pro) AppleWebKit/537.36 Chrome/126.0 Mobile Safari/537.36',
    'Google',
    'Pixel 8 Pro',
    '14',
  ],
  ['(Android 13; Mobile; rv:127.0) Gecko/127.0 Firefox/127.0', 'Mozilla', 'Mobile', '13'],
  [
    '(iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605 Version/17.5 Safari/604.1',
    'Apple',
    'iPhone',
    '17.5',
  ],
  ['(X11; Linux x86_64) AppleWebKit/537.36 Chrome/126.0 Safari/537.36', 'Google', 'Linux', ''],
  ['(Windows NT 10.0; Win64; x64) Chrome/126.0 Safari/537.36 Edg/126.0', 'Microsoft', 'Windows', '10.0'],
])('reads the device of "%s"', (agent, manufacturer, model, osVersion) => {
  expect(fromUserAgent(`Mozilla/5.0 ${agent}`)).toEqual({ manufacturer, model, osVersion })
})
