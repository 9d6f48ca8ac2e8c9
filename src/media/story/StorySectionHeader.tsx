import { push } from '~/navigation/navigation'
import { Icon } from '~/ui/pictures/Icon'
import css from './StorySectionHeader.module.css'

interface Props {
  title: string
  /** The text of a button that opens the history of heard stories; without it there is no button. */
  actionText?: string
}

export function StorySectionHeader({ title, actionText }: Props) {
  return (
    <header className={css.header}>
      <h2 className={css.title}>{title}</h2>
      {actionText && (
        <button type="button" className={css.action} onClick={() => push('/story-history')}>
          {actionText}
          <Icon name="forward" size={14} />
        </button>
      )}
    </header>
  )
}
