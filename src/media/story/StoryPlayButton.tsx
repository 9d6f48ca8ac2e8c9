import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './StoryPlayButton.module.css'

export function StoryPlayButton({ title, onTap }: { title: string; onTap: () => void }) {
  return (
    <button type="button" className={css.button} aria-label={`播放${title}`} onClick={onTap}>
      <Asset
        name="assets/images/theater/ic_listen_small.png"
        width={12}
        height={12}
        fallback={<Icon name="play" size={12} />}
      />
      播放
    </button>
  )
}
