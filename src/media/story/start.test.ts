import { expect, test, vi } from 'vitest'
import { userScope } from '~/core/userScope'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { voicePlayer } from '../voice/VoiceMessagePlayer'
import { audioPlayerProvider } from './AudioPlayerNotifier'
import { StoryApi } from './StoryApi'
import { StoryItem } from './StoryItem'
import { start } from './start'

test('the keys of a headset pause a voice message too, and then go on with the story', async () => {
  const { audio } = installFakePlatform()
  vi.spyOn(StoryApi, 'playStart').mockResolvedValue({ playLogId: '' })
  start({ signal: userScope.signal })
  await audioPlayerProvider().openAudio(StoryItem.make({ audioId: 1, audioFileUrl: 'story.mp3' }), false)
  await voicePlayer.togglePlay('voice.mp3')
  audio.mediaKeys?.pause()
  expect(audio.players.map(({ state }) => state)).toEqual(['stopped', 'stopped'])
  audio.mediaKeys?.play()
  expect(audio.players.map(({ state }) => state)).toEqual(['playing', 'stopped'])
  userScope.end()
})
