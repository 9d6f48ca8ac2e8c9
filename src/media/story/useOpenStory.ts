import { inCallProvider } from '~/core/appState'
import { usePage } from '~/navigation/usePage'
import { showToast } from '~/ui/feedback/toast'
import { openStoryPlayer } from '../public'
import { type StoryListKey, storyList } from './storyLists'

/**
 * Opens a story from a list. Lists that show how far the user has heard each story are loaded anew when the user comes
 * back. Other lists stay as they are, so that they keep their scroll position.
 */
export function useOpenStory(key: StoryListKey, continuePlay: boolean): (audioId: number) => Promise<void> {
  const { signal } = usePage()
  return async (audioId) => {
    if (inCallProvider.state) return showToast('正在通话中，请稍后再试')
    await openStoryPlayer(audioId, continuePlay)
    const showsProgress = key.kind === 'liked' || key.kind === 'history'
    if (showsProgress && !signal.aborted) await storyList(key).reloadChanged()
  }
}
