// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { LayerHost } from '~/ui/LayerHost'
import { layers } from '~/ui/layers'
import { AiVoiceOption } from '../models/AiHallRobot'
import { pickVoice } from './pickVoice'

test('a sample that is stopped before it sounds can be listened to again, and ends under another page', async () => {
  const { audio } = installFakePlatform()
  const player = Object.assign(audio.createPlayer(), { play: () => new Promise<void>(() => {}) })
  audio.createPlayer = () => player
  const voice = AiVoiceOption.make({ voiceId: '1', voiceName: '温柔', demoFileUrl: 'voice/1.mp3' })
  layers.setPage('editor')
  render(<LayerHost />)
  act(() => void pickVoice([voice], '', new AbortController().signal))
  const button = () => screen.getByRole('button', { name: /.温柔$/ })
  const names: (string | null)[] = []
  for (const _ of [1, 2, 3]) {
    await act(async () => button().click())
    names.push(button().getAttribute('aria-label'))
  }
  act(() => layers.setPage('chat'))
  names.push(button().getAttribute('aria-label'))
  expect(names).toEqual(['停止温柔', '试听温柔', '停止温柔', '试听温柔'])
})
