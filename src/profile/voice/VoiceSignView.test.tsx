// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { test } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { CoveredContext } from '~/ui/useShown'
import { VoiceSignView } from './VoiceSignView'

test('a voice in a dialog pauses when another page covers it', async () => {
  installFakePlatform()
  const dialog = (covered: boolean) => (
    <CoveredContext value={covered}>
      <VoiceSignView url="https://cdn/voice.wav" seconds={6} />
    </CoveredContext>
  )
  const { rerender } = render(dialog(false))
  screen.getByRole('button', { name: '播放' }).click()
  await screen.findByRole('button', { name: '暂停' })
  rerender(dialog(true))
  await screen.findByRole('button', { name: '播放' })
})
