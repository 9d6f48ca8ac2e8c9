import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { pageChannels, phoneChannels } from './channelNames'

test('README.md tells of every channel that the app asks a phone for, and of no other', () => {
  const readme = readFileSync(new URL('README.md', import.meta.url), 'utf8')
  const [channels = '', modules = ''] = readme.split('\n## The channels')[1]?.split('\n### ') ?? []
  const told = [...channels.matchAll(/^- `(\w+)`/gm)].map(([, name]) => name)
  if (modules.includes('`native_bridge`')) told.push('native_bridge')
  expect([...new Set(told)].sort()).toEqual([...phoneChannels].sort())
  for (const name of pageChannels) expect(channels).toContain(`\`${name}\``)
})
