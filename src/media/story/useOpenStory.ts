import { inCallProvider } from '~/core/appState'
import { usePage } from '~/navigation/usePage'
import { showToast } from '~/ui/feedback/toast'
import { openStoryPlayer } from '../public'
import { type StoryListKey, storyList } from './storyLists'

/** Opens a story of a list. Once its page has been left the list shows how far the user has come. */
export function useOpenStory(key: StoryListKey, continuePlay: boolean): (audioId: number) => Promise<void> {
  const { signal } = usePage()
  return async (audioId) => {
    if (inCallProvider.state) return showToast('正在通话中，请稍后再试')
    await openStoryPlayer(audioId, continuePlay)
    if (!signal.aborted) await storyList(key).reloadChanged()
  }
}
