import { Asset } from '~/ui/pictures/Asset'
import { postLook } from './postLook'
import css from './TopicChip.module.css'

interface Props {
  text: string
  /** Opens the circle of this topic. */
  onTap?: () => void
}

/** The topic of a post. */
export function TopicChip({ text, onTap }: Props) {
  const content = (
    <>
      <Asset name={postLook().topicIcon} width={12} height={12} />
      <span className={css.text}>{text}</span>
    </>
  )
  if (!onTap) return <span className={css.chip}>{content}</span>
  return (
    <button type="button" className={css.chip} onClick={onTap}>
      {content}
    </button>
  )
}
