import css from './Badge.module.css'

interface Props {
  count: number
  muted?: boolean
  /** What is counted, for users who can't see where it stands. */
  unit?: string
  /** Another look. */
  className?: string
}

/** A count of unread things: nothing below 1, "99+" from 100. */
export function Badge({ count, muted, unit = '条未读', className = css.badge }: Props) {
  if (count < 1) return null
  const shown = count < 100 ? count : '99+'
  return (
    <span className={`${className} ${muted ? css.muted : ''}`} role="img" aria-label={`${shown}${unit}`}>
      {shown}
    </span>
  )
}

/** Tells of something new that has no count. */
export const NewsDot = ({ className }: { className?: string }) => (
  <span className={className} role="img" aria-label="有新内容" />
)
