// @vitest-environment happy-dom
import { cleanup } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { publishServerEvent } from '~/im/events/serverEvents'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pass } from '~/testing/drawnPage'
import { GiftEffects } from './GiftEffects'

beforeEach(() => {
  vi.useFakeTimers()
  installFakePlatform()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('many roses in a row hide the call for a moment only, and no other gift', async () => {
  const played: unknown[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    played.push(url.split('/').at(-1))
    return new Response(null, { status: 404 })
  })
  await drawPage(<GiftEffects />)
  for (let i = 0; i < 40; i++) publishServerEvent('ANIMATION', { webUrl: 'gifts/rose.webp' })
  publishServerEvent('ANIMATION', { webUrl: 'gifts/castle.webp' })
  await pass(1000)
  expect(played).toEqual(['rose.webp', 'rose.webp', 'castle.webp'])
})
