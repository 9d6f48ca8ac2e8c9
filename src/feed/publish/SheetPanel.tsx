import type { ReactNode } from 'react'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './SheetPanel.module.css'

interface Props {
  title: string
  /** A small line below the title. */
  note?: string
  onClose: () => void
  children: ReactNode
}

/** A sheet with a title, a button that closes it, and a list that fills it. */
export function SheetPanel({ title, note, onClose, children }: Props) {
  return (
    <div className={css.panel}>
      <header className={css.head}>
        <h2>{title}</h2>
        {note && <p>{note}</p>}
        <button type="button" className={css.close} aria-label="关闭" onClick={onClose}>
          <Asset
            name="assets/images/dynamic_publish/icon_close_grey_01.png"
            width={20}
            height={20}
            fallback={<Icon name="close" size={20} />}
          />
        </button>
      </header>
      {children}
    </div>
  )
}
