// @vitest-environment happy-dom
import { readFileSync } from 'node:fs'
import { afterEach, expect, test, vi } from 'vitest'
import { keepScale } from './keepScale'

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['an iPhone', 'Apple Computer, Inc.', 'width=device-width', 'maximum-scale=1'],
  ['Android, where users could not enlarge the page then', 'Google Inc.', 'width=device-width', undefined],
])('a text field does not enlarge the page on %s', (_, vendor, width, limit) => {
  vi.stubGlobal('navigator', { vendor })
  const [viewport = ''] = /<meta name="viewport".*?>/.exec(readFileSync('index.html', 'utf8')) ?? []
  document.head.innerHTML = viewport
  keepScale()
  const parts = document.querySelector('meta')!.content.split(', ')
  expect([parts[0], parts.find((part) => part.startsWith('maximum-scale'))]).toEqual([width, limit])
})
