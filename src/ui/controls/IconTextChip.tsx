import type { ReactNode } from 'react'
import { Asset } from '../pictures/Asset'
import css from './IconTextChip.module.css'

interface Props {
  /** The name of a picture of the app. */
  icon: string
  children: ReactNode
  onClick?: () => void
  label?: string
}

/** A dark pill on a picture: a small sign and a few words. */
export function IconTextChip({ icon, children, onClick, label }: Props) {
  const content = (
    <>
      <Asset name={icon} width={12} height={12} fit="contain" fallback={<span className={css.gap} />} />
      {children}
    </>
  )
  return onClick ? (
    <button type="button" className={css.chip} aria-label={label} onClick={onClick}>
      {content}
    </button>
  ) : (
    <span className={css.chip}>{content}</span>
  )
}
