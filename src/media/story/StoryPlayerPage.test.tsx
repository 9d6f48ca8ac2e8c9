// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { StoryApi } from './StoryApi'
import { StoryItem } from './StoryItem'
import StoryPlayerPage from './StoryPlayerPage'

test('a call stops the story on its page, which tells of no failure and goes on with it afterwards', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
  const { audio } = installFakePlatform()
  const story = StoryItem.make({ audioId: 1, audioFileUrl: 'a.mp3', audioDuration: 60 })
  let lastPlayDuration = 0
  vi.spyOn(StoryApi, 'audioInfo').mockImplementation(async () => ({ ...story, lastPlayDuration }))
  vi.spyOn(StoryApi, 'playStart').mockResolvedValue({ playLogId: 'log' })
  vi.spyOn(StoryApi, 'playStop').mockImplementation(async ({ playDuration }) => {
    lastPlayDuration = playDuration
    return null
  })
  await drawPage(<StoryPlayerPage audioId={1} continuePlay={false} />)
  audio.player?.pass(25_000)

  act(() => inCallProvider.set(true))
  expect(screen.queryByText(/失败/)).toBeNull()
  screen.getByText('播放已停止')
  await pass()
  act(() => inCallProvider.set(false))
  await tap('继续收听')
  screen.getByRole('button', { name: '暂停' })
  expect(audio.player).toMatchObject({ state: 'playing', position: 25_000 })
})
