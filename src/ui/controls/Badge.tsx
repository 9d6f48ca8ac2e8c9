import css from './Badge.module.css'

/** A count of unread things: nothing below 1, "99+" from 100. */
export function Badge({ count, muted }: { count: number; muted?: boolean }) {
  if (count < 1) return null
  return <span className={`${css.badge} ${muted ? css.muted : ''}`}>{count < 100 ? count : '99+'}</span>
}
