import { openStoryPlayer } from '../public'
import css from './RecentStoryStrip.module.css'
import { StoryCover } from './StoryCover'
import type { StoryItem } from './StoryItem'
import { StorySectionHeader } from './StorySectionHeader'
import { recentProgressText } from './storyTexts'

const MOST = 5

/** The stories that the user has heard lately. A tap goes on where the user stopped. */
export function RecentStoryStrip({ stories }: { stories: readonly StoryItem[] }) {
  return (
    <section>
      <StorySectionHeader title="最近在听" actionText="查看更多" />
      <div className={css.stories}>
        {stories.slice(0, MOST).map((item) => (
          <button
            type="button"
            key={item.audioId}
            className={css.story}
            onClick={() => openStoryPlayer(item.audioId, true)}
          >
            <StoryCover url={item.audioCoverUrl} size={52} />
            <span className={css.texts}>
              <strong className={css.title}>{item.audioTitle || '未命名音频'}</strong>
              <span className={css.progress} data-over={item.playEnd}>
                {recentProgressText(item)}
              </span>
            </span>
          </button>
        ))}
      </div>
    </section>
  )
}
