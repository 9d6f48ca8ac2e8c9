import { expect, test } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { inCallProvider } from './appState'
import { connectShell } from './shell'
import { takeSound } from './takeSound'

test('whoever sounds is silenced by the next one and by a call, once', () => {
  installFakePlatform()
  const log: string[] = []
  connectShell({ toast: (text) => void log.push(text) })
  const story = () => void log.push('story')
  const film = () => void log.push('film')
  takeSound(story)
  takeSound(story)
  expect(log).toEqual([])
  takeSound(film)
  expect(log).toEqual(['story'])
  inCallProvider.set(true)
  expect(log).toEqual(['story', 'film'])
  expect(takeSound(story)).toBe(false)
  inCallProvider.set(false)
  expect(takeSound(story)).toBe(true)
  expect(log).toEqual(['story', 'film', '正在通话中，请稍后再试'])
})
