// @vitest-environment happy-dom

import { cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { userScope } from '~/core/userScope'
import { audioPlayerProvider } from '~/media/story/AudioPlayerNotifier'
import { StoryApi } from '~/media/story/StoryApi'
import { StoryItem } from '~/media/story/StoryItem'
import { voicePlayer } from '~/media/voice/VoiceMessagePlayer'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { personalInfo } from '~/testing/people'
import { CoveredContext } from '~/ui/useShown'
import { PersonalVoice } from '../home/PersonalInfo'
import { useVoiceAtOnce } from './useVoiceAtOnce'

afterEach(() => {
  cleanup()
  inCallProvider.set(false)
})

const person = (voiceUrl: string, fields = {}) =>
  personalInfo(8, { voice: PersonalVoice.make({ voiceUrl, voiceStatus: 'Pass', length: 6 }), ...fields })

let covered: boolean
function open(detail: ReturnType<typeof person>) {
  covered = false
  const play = vi.fn()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <CoveredContext value={covered}>{children}</CoveredContext>
  )
  const { rerender } = renderHook((shown) => useVoiceAtOnce(shown, play), { initialProps: detail, wrapper })
  return { play, rerender }
}

test('each voice of somebody else is heard once', () => {
  const { play, rerender } = open(person('a.wav'))
  rerender({ ...person('a.wav'), nickname: 'other' })
  expect(play).toHaveBeenCalledOnce()
  rerender(person('b.wav'))
  expect(play).toHaveBeenCalledTimes(2)
})

test('it waits while another page covers this one', () => {
  const { play, rerender } = open(person(''))
  covered = true
  rerender(person('a.wav'))
  expect(play).not.toHaveBeenCalled()
  covered = false
  rerender(person('a.wav'))
  expect(play).toHaveBeenCalledOnce()
})

test('a call keeps it silent, also afterwards', () => {
  inCallProvider.set(true)
  const { play, rerender } = open(person('a.wav'))
  inCallProvider.set(false)
  rerender(person('a.wav'))
  expect(play).not.toHaveBeenCalled()
})

test.each(['is heard', 'is still loading'])('a story that %s goes on', (stage) => {
  const { audio } = installFakePlatform()
  vi.spyOn(StoryApi, 'playStart').mockResolvedValue({ playLogId: '1' })
  const player = audio.createPlayer()
  if (stage === 'is still loading') player.play = () => new Promise(() => {})
  vi.spyOn(audio, 'createPlayer').mockReturnValue(player)
  void audioPlayerProvider().openAudio(StoryItem.make({ audioId: 1, audioFileUrl: '1.mp3' }), false)
  expect(open(person('a.wav')).play).not.toHaveBeenCalled()
  userScope.end()
  expect(open(person('a.wav')).play).toHaveBeenCalledOnce()
})

test('a voice message that the user hears goes on', async () => {
  installFakePlatform()
  await voicePlayer.togglePlay('message.mp3')
  expect(open(person('a.wav')).play).not.toHaveBeenCalled()
  voicePlayer.stop()
  expect(open(person('a.wav')).play).toHaveBeenCalledOnce()
})

test.each([
  person('a.wav', { isSelf: true }),
  person(' '),
  person('', { voice: PersonalVoice.make({ voiceUrl: 'a.wav', voiceStatus: 'Wait' }) }),
])('the own voice and one under review stay silent', (detail) => {
  expect(open(detail).play).not.toHaveBeenCalled()
})
