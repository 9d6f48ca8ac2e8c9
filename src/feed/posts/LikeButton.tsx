import { Icon } from '~/ui/pictures/Icon'
import css from './LikeButton.module.css'

interface Props {
  praised: boolean
  count: number
  onTap: () => void
}

/** The heart of a post, with the number of its likes. */
export function LikeButton({ praised, count, onTap }: Props) {
  return (
    <button type="button" className={css.like} aria-pressed={praised} aria-label="赞" onClick={onTap}>
      <Icon name={praised ? 'heartFilled' : 'heart'} size={20} />
      {count < 1 ? '赞' : count}
    </button>
  )
}
