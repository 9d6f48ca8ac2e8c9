import css from './Badge.module.css'

interface Props {
  count: number
  muted?: boolean
  /** The word for the counted things, which screen readers say. */
  unit?: string
  /** The class for another look. */
  className?: string
}

/** A count of unread things: draws nothing below 1, and "99+" from 100. */
export function Badge({ count, muted, unit = '条未读', className = css.badge }: Props) {
  if (count < 1) return null
  const shown = count < 100 ? count : '99+'
  return (
    <span className={`${className} ${muted ? css.muted : ''}`} role="img" aria-label={`${shown}${unit}`}>
      {shown}
    </span>
  )
}

/** A dot for something new that has no count. */
export const NewsDot = ({ className }: { className?: string }) => (
  <span className={className} role="img" aria-label="有新内容" />
)
