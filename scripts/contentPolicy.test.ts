import { expect, test } from 'vitest'
import { contentPolicy } from './contentPolicy'

const page = '<style>a{}</style><script type="module" src="/js/a.js"></script>'

test('only own scripts run, and what stands in the page itself', () => {
  const rules = contentPolicy(page, {}).split('; ')
  expect(rules).toContain("script-src 'self'")
  expect(rules.find((rule) => rule.startsWith('style-src'))).toMatch(
    /^style-src 'self' 'sha256-[\w+/]{43}='$/,
  )
  expect(contentPolicy('<script>go()</script>', {})).toMatch(/script-src 'self' 'sha256-/)
})

test('a link to another app in a web page leaves that page in its place, as the rules refuse none of them', () => {
  const frames = contentPolicy(page, {})
    .split('; ')
    .find((rule) => rule.startsWith('frame-src'))
  expect(frames?.split(' ')).toEqual(
    expect.arrayContaining(['tel:', 'mailto:', 'sms:', 'weixin:', 'alipays:']),
  )
})

test('a service that the build names without https may be asked, and nothing else without it', () => {
  const settings = {
    VITE_API_URL: 'http://192.168.1.5:8787/api/',
    VITE_API_FURTHER_URLS: 'https://b.cn/, http://10.0.0.1/api/',
    VITE_CDN_URL: 'http://10.0.0.1/cdn/',
    OTHER: 'http://c.cn',
  }
  const addresses = (name: string) =>
    contentPolicy(page, settings)
      .split('; ')
      .find((rule) => rule.startsWith(name))
      ?.split(' ')
      .filter((source) => /^\w+:\/\//.test(source))
  expect(addresses('frame-src')).toEqual(['http://192.168.1.5:8787'])
  expect(addresses('connect-src')).toEqual([
    'http://192.168.1.5:8787',
    'http://10.0.0.1',
    'ws://192.168.1.5:8787',
    'ws://10.0.0.1',
  ])
})
