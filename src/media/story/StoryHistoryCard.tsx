import { StoryCover } from './StoryCover'
import css from './StoryHistoryCard.module.css'
import type { StoryItem } from './StoryItem'
import { StoryPlayButton } from './StoryPlayButton'
import { historyProgressText } from './storyTexts'

export function StoryHistoryCard({ item, onTap }: { item: StoryItem; onTap: () => void }) {
  const title = item.audioTitle || '未命名音频'
  return (
    <article className={css.card}>
      <button type="button" className={css.story} onClick={onTap}>
        <StoryCover url={item.audioCoverUrl} size={72} />
        <span className={css.texts}>
          <strong className={css.title}>{title}</strong>
          <span className={css.progress} data-over={item.playEnd}>
            {historyProgressText(item)}
          </span>
        </span>
      </button>
      <StoryPlayButton title={title} onTap={onTap} />
    </article>
  )
}
