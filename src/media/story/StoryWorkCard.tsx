import { formatClockDuration } from '~/ui/helpers/text'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { StoryCover } from './StoryCover'
import type { StoryItem } from './StoryItem'
import { StoryPlayButton } from './StoryPlayButton'
import css from './StoryWorkCard.module.css'
import { formatPlayCount, storyProgressText } from './storyTexts'

interface Props {
  item: StoryItem
  /** Shows how far the user has heard the story, in place of its length and how often it was played. */
  showProgress: boolean
  onTap: () => void
}

export function StoryWorkCard({ item, showProgress, onTap }: Props) {
  const title = item.audioTitle || '未命名音频'
  return (
    <article className={css.card}>
      <button type="button" className={css.story} onClick={onTap}>
        <StoryCover url={item.audioCoverUrl} size={88} />
        <span className={css.texts}>
          <strong className={css.title}>{title}</strong>
          <span className={css.subtitle}>{item.tags[0] || item.audioDesc || '音频'}</span>
          {showProgress ? (
            <span className={css.progress} data-over={item.playEnd}>
              {storyProgressText(item)}
            </span>
          ) : (
            <span className={css.facts}>
              <Asset
                name="assets/images/theater/ic_listen_play_count.png"
                width={13}
                height={13}
                fallback={<Icon name="speaker" size={13} />}
              />
              {formatPlayCount(item.playCount)}次
              <Icon name="play" size={10} />
              {formatClockDuration(item.audioDuration)}
            </span>
          )}
        </span>
      </button>
      <StoryPlayButton title={title} onTap={onTap} />
    </article>
  )
}
