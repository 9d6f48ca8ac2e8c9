import { inCallProvider } from '~/core/appState'
import { usePage } from '~/navigation/usePage'
import { showToast } from '~/ui/feedback/toast'
import { openStoryPlayer } from '../public'
import { type StoryListKey, storyList } from './storyLists'

/**
 * Opens a story of a list. Where a list shows how far the user has come, it is loaded anew once the page of the story
 * has been left; other lists stay as they are, and with them the place to which the user had scrolled.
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
