import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { usePage } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { useMoments } from '~/ui/useMoments'
import { useShown } from '~/ui/useShown'
import { audioPlayerProvider } from './AudioPlayerNotifier'
import { StoryApi } from './StoryApi'
import { storyLoadErrorText, tellPlayFailure } from './storyFailures'

/** The code of a refusal: the story was taken down. */
const TAKEN_DOWN = 2201

interface StoryLoad {
  readonly loading: boolean
  /** Why the load has failed, in words for the user; empty without a failure. */
  readonly errorText: string
  retry(): void
}

/** Loads a story and plays it. A story that is the current one already is left as it is. */
export function useStoryLoad(audioId: number, continuePlay: boolean): StoryLoad {
  const { signal, pop, setQuery } = usePage()
  const isShown = useShown()
  const [state, setState] = useState({ loading: true, errorText: '' })
  /** Shows the story. Whatever stops it from now on, a call or a reload, the user goes on where they were. */
  const show = () => {
    setState({ loading: false, errorText: '' })
    setQuery('?continuePlay=true')
  }

  const load = async () => {
    const player = audioPlayerProvider()
    setState({ loading: true, errorText: '' })
    if (audioId <= 0) {
      log(`[StoryPlayer] 无效的 audioId: ${audioId}`)
      setState({ loading: false, errorText: '播放信息获取失败，请重试' })
      return
    }
    if (player.state.item?.audioId === audioId) return show()
    log(`[StoryPlayer] 加载音频详情 audioId=${audioId}`)
    try {
      const item = await StoryApi.audioInfo({ audioId }, { signal })
      signal.throwIfAborted()
      log(`[StoryPlayer] 详情加载成功audioId=${audioId}, title=${item.audioTitle}`)
      const opened = player.openAudio(item, continuePlay)
      show()
      await opened.catch((error) => signal.aborted || tellPlayFailure(error))
    } catch (error) {
      if (signal.aborted) return
      if (error instanceof ApiError && error.code === TAKEN_DOWN) {
        showToast(error.reason || '该内容已下架')
        pop()
        return
      }
      setState({ loading: false, errorText: storyLoadErrorText(error) })
    }
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: loads once for each story
  useEffect(() => void load(), [audioId])
  const failed = state.errorText !== ''
  // A story sounds at once, so it isn't loaded anew while the phone is in a pocket or another page in sight.
  const loadAgain = () => failed && isShown && void load()
  useMoments([moments.networkBack], loadAgain)
  // biome-ignore lint/correctness/useExhaustiveDependencies: when the user is back on the page
  useEffect(() => void loadAgain(), [isShown])
  return { ...state, retry: () => void load() }
}
