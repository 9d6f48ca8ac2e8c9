import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { takeSound } from '~/core/takeSound'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { toastQueue } from '~/ui/feedback/toast'
import { VoiceMessagePlayer } from './VoiceMessagePlayer'

describe('on Android', () => {
  let phone: FakePlatform
  let player: VoiceMessagePlayer
  const heard = () => player.playingUrl.state
  beforeEach(() => {
    phone = installFakePlatform()
    player = new VoiceMessagePlayer()
  })

  test('a message plays, pauses and goes on; another takes its place', async () => {
    await player.togglePlay('a.mp3')
    expect(heard()).toBe('a.mp3')
    await player.togglePlay('a.mp3')
    expect([heard(), phone.audio.player?.state]).toEqual([null, 'paused'])
    await player.togglePlay('a.mp3')
    expect([heard(), phone.audio.player?.state]).toEqual(['a.mp3', 'playing'])
    await player.togglePlay('b.mp3')
    expect([heard(), phone.audio.player?.source]).toEqual(['b.mp3', 'b.mp3'])
    expect(phone.audio.players).toHaveLength(1)
  })

  test('the end of a message is told with its address, a stop is not', async () => {
    const finished = vi.fn()
    player.onFinished = finished
    await player.togglePlay('a.mp3')
    phone.audio.player?.complete()
    expect(heard()).toBeNull()
    await player.togglePlay('b.mp3')
    player.stop()
    expect(finished.mock.calls).toEqual([['a.mp3']])
  })

  test('it is silent for whoever sounds next, and during a call', async () => {
    await player.togglePlay('a.mp3')
    takeSound(() => {})
    expect([heard(), phone.audio.player?.state]).toEqual([null, 'stopped'])
    await player.togglePlay('a.mp3')
    inCallProvider.set(true)
    expect(phone.audio.player?.state).toBe('stopped')
    await player.togglePlay('a.mp3')
    expect([heard(), phone.audio.player?.state]).toEqual([null, 'stopped'])
    inCallProvider.set(false)
  })

  test('a message that cannot be played leaves nothing behind, and the listener is told', async () => {
    const toast = vi.spyOn(toastQueue, 'enqueue')
    phone.audio.playError = new Error('broken')
    await player.togglePlay('a.webm')
    expect([heard(), toast.mock.calls.map(([text]) => text)]).toEqual([null, ['这条语音无法播放']])
    phone.audio.playError = null
    await player.togglePlay('a.mp3')
    expect(heard()).toBe('a.mp3')
  })
})

describe('on HarmonyOS, through its own player', () => {
  let calls: string[]
  let state: string
  let player: VoiceMessagePlayer
  beforeEach(() => {
    vi.useFakeTimers()
    calls = []
    state = 'playing'
    const phone = installFakePlatform({ name: 'ohos' })
    for (const method of ['openUrl', 'pause', 'resume', 'stop', 'release', 'getStatus']) {
      phone.channels.answer('native_story_audio', method, () => {
        if (method !== 'getStatus') calls.push(method)
        return { success: true, state }
      })
    }
    player = new VoiceMessagePlayer()
  })
  afterEach(() => vi.useRealTimers())

  test('it is asked for its state, and its end is told', async () => {
    const finished = vi.fn()
    player.onFinished = finished
    state = 'prepared'
    await player.togglePlay('a.mp3')
    await vi.advanceTimersByTimeAsync(1000)
    expect(player.playingUrl.state).toBe('a.mp3')
    state = 'completed'
    await vi.advanceTimersByTimeAsync(500)
    expect(player.playingUrl.state).toBeNull()
    expect(finished.mock.calls).toEqual([['a.mp3']])
  })

  test('the next message is not released with the one before', async () => {
    await player.togglePlay('a.mp3')
    await player.togglePlay('b.mp3')
    await vi.advanceTimersByTimeAsync(100)
    expect(calls).toEqual(['openUrl', 'stop', 'openUrl'])
    player.stop()
    await vi.advanceTimersByTimeAsync(100)
    expect(calls.slice(3)).toEqual(['stop', 'release'])
  })
})
