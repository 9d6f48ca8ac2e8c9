import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { takeSound } from '~/core/takeSound'
import { userScope } from '~/core/userScope'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { PlaybackBlockedError } from '~/platform/Platform'
import { VoiceMessagePlayer } from '../voice/VoiceMessagePlayer'
import { audioPlayerProvider, recentStoriesProvider } from './AudioPlayerNotifier'
import { StoryApi } from './StoryApi'
import { StoryItem } from './StoryItem'

const story = (audioId: number, fields: Partial<StoryItem> = {}) =>
  StoryItem.make({
    audioId,
    audioTitle: `故事${audioId}`,
    audioFileUrl: `${audioId}.mp3`,
    audioDuration: 60,
    ...fields,
  })

let phone: FakePlatform
/** The reports to the service, such as "playing 1 10s log1". */
let reports: string[]
/** Answers the oldest unanswered report of a start. Without an id the report fails. */
let answerStart: (playLogId?: string) => Promise<void>
let answersAtOnce: boolean

const settled = () => new Promise<void>((done) => setImmediate(done))
const player = () => audioPlayerProvider()
const heard = () => phone.audio.player
const seconds = (ms: number) => `${ms / 1000}s`

beforeEach(() => {
  userScope.end()
  inCallProvider.set(false)
  phone = installFakePlatform()
  reports = []
  answersAtOnce = true
  const waiting: ((playLogId?: string) => void)[] = []
  let logs = 0
  vi.spyOn(StoryApi, 'playStart').mockImplementation(async ({ audioId, playDuration }) => {
    reports.push(`start ${audioId} ${seconds(playDuration)}`)
    if (answersAtOnce) return { playLogId: `log${++logs}` }
    return new Promise((resolve, reject) => {
      waiting.push((playLogId) => (playLogId ? resolve({ playLogId }) : reject(new Error('offline'))))
    })
  })
  for (const name of ['playing', 'playStop', 'playEnd'] as const) {
    vi.spyOn(StoryApi, name).mockImplementation(async ({ audioId, playLogId, playDuration }) => {
      reports.push(`${name} ${audioId} ${seconds(playDuration)} ${playLogId || 'no log'}`)
      return null
    })
  }
  answerStart = async (playLogId) => {
    waiting.shift()?.(playLogId)
    await settled()
  }
})
afterEach(() => vi.restoreAllMocks())

test('the service hears where the user is, from the start to the end', async () => {
  await player().openAudio(story(1), false)
  await settled()
  heard()?.pass(25_000)
  await player().togglePlay()
  await player().togglePlay()
  player().seekBy(15_000)
  expect([player().state.position, heard()?.position]).toEqual([40_000, 40_000])
  player().seekBy(-90_000)
  player().seekBy(90_000)
  heard()?.complete()
  await settled()
  expect(player().state).toMatchObject({
    playerState: 'completed',
    position: 60_000,
    item: { playEnd: true },
  })
  await player().togglePlay()
  expect(reports).toEqual([
    'start 1 0s',
    ...['playing 1 10s log1', 'playing 1 20s log1', 'playing 1 25s log1'],
    ...['playing 1 40s log1', 'playing 1 0s log1', 'playing 1 60s log1', 'playEnd 1 60s log1'],
    'start 1 0s',
  ])
})

test('a story begins where the user stopped, but not at its end', async () => {
  for (const [audioId, lastPlayDuration, continuePlay, from] of [
    [1, 12_000, true, 12_000],
    [2, 12_000, false, 0],
    [3, 59_500, true, 0],
    [4, 80_000, true, 0],
  ] as const) {
    await player().openAudio(story(audioId, { lastPlayDuration }), continuePlay)
    expect([audioId, heard()?.options.from, player().state.position]).toEqual([audioId, from, from])
  }
})

test('who has listened without a line goes on where they were, though the service knows only an earlier place', async () => {
  await player().openAudio(story(1), false)
  heard()?.pass(40_000)
  await player().stop()
  await player().openAudio(story(1, { lastPlayDuration: 10_000 }), true)
  expect(heard()).toMatchObject({ state: 'playing', position: 40_000 })

  // They have heard more of it elsewhere.
  await player().stop()
  await player().openAudio(story(1, { lastPlayDuration: 50_000 }), true)
  expect(heard()).toMatchObject({ state: 'playing', position: 50_000 })
})

test('a story that was heard to its end begins anew, also when only its file tells the length', async () => {
  const untimed = story(1, { audioDuration: 0 })
  await player().openAudio(untimed, false)
  Object.assign(heard() ?? {}, { duration: 60_000 })
  heard()?.pass(30_000)
  heard()?.complete()
  await player().stop()
  await player().openAudio(untimed, true)
  expect(player().state.position).toBe(0)
})

test('who goes back from the end of a story hears it from there', async () => {
  await player().openAudio(story(1), false)
  heard()?.complete()
  player().seekBy(-15_000)
  await player().togglePlay()
  expect(heard()).toMatchObject({ state: 'playing', options: { from: 45_000 } })
  await settled()
  expect(reports.at(-1)).toBe('start 1 45s')
})

test('a story whose length nobody knows goes on after a pause', async () => {
  await player().openAudio(story(1, { audioDuration: 0 }), false)
  heard()?.pass(25_000)
  await player().togglePlay()
  await player().togglePlay()
  expect(heard()).toMatchObject({ state: 'playing', position: 25_000 })
})

test('the current story is shown anew but not begun anew, and keeps what the user did with it', async () => {
  await player().openAudio(story(1, { liked: true, likeCount: 5 }), false)
  heard()?.pass(3000)
  await player().openAudio(story(1, { audioTitle: '新的名字' }), false)
  expect(player().state.item).toMatchObject({ audioTitle: '新的名字', liked: true, likeCount: 5 })
  expect([heard()?.state, heard()?.position]).toEqual(['playing', 3000])
})

describe('whatever ends a story ends its sound at once, however late the service answers', () => {
  const endings = {
    'another story': () => player().openAudio(story(2), false),
    'a call': () => inCallProvider.set(true),
    'another sound': () => takeSound(() => {}),
    'the user': () => player().stop(),
    'a logout': () => userScope.end(),
  }
  /** For each ending: the current story, what is heard, and whether the service is told that story 1 has stopped. */
  const outcomes: Readonly<Record<keyof typeof endings, readonly [number | undefined, string, boolean]>> = {
    'another story': [2, '2.mp3', true],
    'a call': [undefined, 'stopped', true],
    'another sound': [1, 'stopped', true],
    'the user': [undefined, 'stopped', true],
    'a logout': [undefined, 'stopped', false],
  }

  test.each(Object.keys(endings) as (keyof typeof endings)[])('%s', async (name) => {
    answersAtOnce = false
    await player().openAudio(story(1), false)
    const first = heard()
    first?.pass(7000)
    void endings[name]()
    const [current, sound, tells] = outcomes[name]
    expect(player().state.item?.audioId).toBe(current)
    expect(first?.state === 'playing' ? first.source : first?.state).toContain(sound)

    await answerStart('log1')
    expect(reports.includes('playStop 1 7s log1')).toBe(tells)
    expect(player().state.item?.audioId).toBe(current)
    if (current === 2) await answerStart('log2')
    heard()?.pass(12_000)
    await settled()
    expect(reports.filter((line) => line.startsWith('playing'))).toEqual(
      current === 2 ? ['playing 2 10s log2'] : [],
    )

    // No story goes on by itself afterwards.
    inCallProvider.set(false)
    expect(first?.state === 'playing').toBe(current === 2)
  })

  test('a start of which the service has not heard leaves only the end to tell', async () => {
    answersAtOnce = false
    await player().openAudio(story(1), false)
    await answerStart()
    heard()?.pass(30_000)
    heard()?.complete()
    await settled()
    await player().openAudio(story(2), false)
    await answerStart()
    await player().stop()
    await settled()
    expect(reports).toEqual(['start 1 0s', 'playEnd 1 60s no log', 'start 2 0s'])
  })
})

test('after another sound the user goes on where they were; during a call nothing begins', async () => {
  await player().openAudio(story(1), false)
  heard()?.pass(9000)
  const voice = new VoiceMessagePlayer()
  await voice.togglePlay('voice.mp3')
  expect(player().state).toMatchObject({ playerState: 'stopped', position: 9000 })
  await player().togglePlay()
  expect(voice.playingUrl.state).toBeNull()
  expect(phone.audio.players[0]).toMatchObject({ state: 'playing', position: 9000 })

  inCallProvider.set(true)
  await player().openAudio(story(2), false)
  expect(player().state.item).toBeNull()
  expect(recentStoriesProvider().state).toMatchObject([{ audioId: 1, lastPlayDuration: 9000 }])
})

test('a browser that wants a touch first leaves the story waiting; a broken file is a failure', async () => {
  phone.audio.playError = new PlaybackBlockedError()
  await player().openAudio(story(1, { lastPlayDuration: 5000 }), true)
  expect(player().state).toMatchObject({ playerState: 'stopped', loading: false, position: 5000 })
  phone.audio.playError = new Error('broken')
  await expect(player().togglePlay()).rejects.toThrow('broken')
  phone.audio.playError = null
  await player().togglePlay()
  expect(heard()).toMatchObject({ state: 'playing', position: 5000 })
})

test('on a slow line it says that the sound is on its way, until it is no longer wanted or there', async () => {
  await player().openAudio(story(1), false)
  await player().stop({ resetState: false })
  for (const end of [() => player().stop({ resetState: false }), () => heard()?.play('1.mp3')]) {
    vi.spyOn(heard() ?? expect.fail(), 'play').mockReturnValueOnce(new Promise(() => {}))
    void player().togglePlay()
    expect(player().state).toMatchObject({ playerState: 'stopped', loading: true })
    void end()
    expect(player().state.loading).toBe(false)
  }
})

test('a like reaches the story that was liked, and a second tap waits for the first', async () => {
  let answer = (_: { liked: boolean }) => {}
  const like = vi
    .spyOn(StoryApi, 'like')
    .mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  await player().openAudio(story(1, { likeCount: 3 }), false)
  const first = player().toggleLike()
  expect(await player().toggleLike()).toBeNull()
  answer({ liked: true })
  expect(await first).toBe(true)
  expect(player().state.item).toMatchObject({ liked: true, likeCount: 4 })

  const late = player().toggleLike()
  await player().openAudio(story(2), false)
  answer({ liked: false })
  await late
  expect(player().state.item).toMatchObject({ audioId: 2, likeCount: 0 })
  expect(like).toHaveBeenCalledTimes(2)
})

test('the last five stories are kept, each once', async () => {
  for (const id of [1, 2, 3, 1, 4, 5, 6]) await player().openAudio(story(id), false)
  player().saveCurrentProgress()
  expect(recentStoriesProvider().state.map(({ audioId }) => audioId)).toEqual([6, 5, 4, 1, 3])
})

test('on HarmonyOS a voice message takes the one player, and the story neither stops nor follows it', async () => {
  phone = installFakePlatform({ name: 'ohos' })
  const calls: string[] = []
  for (const method of ['openUrl', 'pause', 'resume', 'stop', 'release', 'getStatus', 'seekTo']) {
    phone.channels.answer('native_story_audio', method, (args: unknown) => {
      calls.push(method === 'openUrl' ? JSON.stringify(args) : method)
      return { success: true, state: 'playing', positionMs: 4000, durationMs: 60_000 }
    })
  }
  await player().openAudio(story(1, { lastPlayDuration: 2000 }), true)
  const voice = new VoiceMessagePlayer()
  await voice.togglePlay('voice.mp3')
  player().seekTo(8000)
  void player().stop()
  await settled()
  expect(calls).toEqual([
    expect.stringContaining('"positionMs":2000'),
    'stop',
    expect.stringContaining('voice.mp3'),
  ])
  expect(voice.playingUrl.state).toBe('voice.mp3')
  voice.stop()
})
