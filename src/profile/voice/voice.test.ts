import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { PlaybackBlockedError } from '~/platform/Platform'
import * as pagesToOpen from '~/profile/public'
import { personalInfo } from '~/testing/people'
import * as toast from '~/ui/feedback/toast'
import { PersonalVoice } from '../home/PersonalInfo'
import { onVoiceTap } from './onVoiceTap'
import { VoiceSignPlayer } from './VoiceSignPlayer'

let phone: FakePlatform
let player: VoiceSignPlayer
let toasts: string[]
const page = new AbortController().signal

beforeEach(() => {
  vi.useFakeTimers()
  phone = installFakePlatform()
  player = new VoiceSignPlayer()
  player.setLength(6)
  toasts = []
  vi.spyOn(toast, 'showToast').mockImplementation((text) => void toasts.push(text))
})
afterEach(() => {
  player.dispose()
  vi.useRealTimers()
})

const voice = { voiceUrl: 'https://cdn/voice.wav', voiceStatus: 'PASS', length: 6 }
const tap = (fields: Partial<PersonalVoice> = {}, isSelf = false) =>
  onVoiceTap(personalInfo(8, { isSelf, voice: PersonalVoice.make({ ...voice, ...fields }) }), player, page)
const played = (ms: number) => {
  phone.audio.player?.seek(ms)
  vi.advanceTimersByTime(200)
}

test('counts down from the place of the player, and begins anew after a pause', async () => {
  await tap()
  played(2900)
  expect(player.state).toEqual({ playing: true, remaining: 4 })
  await tap()
  expect(player.state).toEqual({ playing: false, remaining: 4 })
  await tap()
  expect(player.state).toEqual({ playing: true, remaining: 6 })
  played(9000)
  expect(player.state.remaining).toBe(0)
  phone.audio.player?.complete()
  expect([player.state, phone.audio.players.length]).toEqual([{ playing: false, remaining: 6 }, 1])
})

test('a voice that has not passed its review is not heard; its owner goes to the recorder', async () => {
  const record = vi.spyOn(pagesToOpen, 'openVoiceSign').mockResolvedValue(undefined)
  await tap({ voiceStatus: 'Wait' })
  await tap({ voiceUrl: '  ' })
  expect([toasts, phone.audio.players]).toEqual([['对方还没有语音签名', '对方还没有语音签名'], []])
  await tap({ voiceStatus: 'Wait' }, true)
  expect([record.mock.calls.length, toasts.length]).toEqual([1, 2])
})

test('says why it cannot be played, but not when the browser only waits for a touch', async () => {
  phone.audio.playError = new PlaybackBlockedError()
  await tap()
  phone.audio.playError = new Error('没有声音')
  await tap()
  expect(toasts).toEqual(['语音播放失败: 没有声音'])
})
