import type { ReactNode } from 'react'
import { Asset } from '../pictures/Asset'
import { Icon } from '../pictures/Icon'
import css from './TitledSheet.module.css'

interface Props {
  title: string
  /** A small line below the title. */
  note?: string
  /** The height above the phone's own bar at the bottom; without it the sheet fills most of the screen. */
  height?: number
  closePicture?: string
  onClose: () => void
  children: ReactNode
}

/** A sheet with a title, a button that closes it, and a list that fills it. */
export function TitledSheet({ title, note, height, closePicture, onClose, children }: Props) {
  return (
    <div className={css.sheet} style={{ height: height && `calc(${height}px + var(--safe-bottom))` }}>
      <header className={css.head}>
        <h2>{title}</h2>
        {note && <p>{note}</p>}
        <button type="button" className={css.close} aria-label="关闭" onClick={onClose}>
          <Asset
            name={closePicture ?? 'assets/images/dynamic_publish/icon_close_grey_01.png'}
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
