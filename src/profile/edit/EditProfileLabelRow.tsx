import type { ReactNode } from 'react'
import { Asset } from '~/ui/pictures/Asset'
import css from './EditProfileLabelRow.module.css'

interface Props {
  title: string
  /** Shown beside the title. */
  award?: ReactNode
  /** The value at the right end. */
  children: ReactNode
  onTap: () => void
}

/** A row of the profile editor with a title and its value. A tap leads to the way to change the value. */
export function EditProfileLabelRow({ title, award, children, onTap }: Props) {
  return (
    <button type="button" className={css.row} onClick={onTap}>
      <span className={css.title}>
        {title}
        {award}
      </span>
      <span className={css.value}>{children}</span>
      <RowArrow />
    </button>
  )
}

const RowArrow = () => <Asset name="assets/images/mine/icon_arrow_home_page.png" width={16} height={16} />
