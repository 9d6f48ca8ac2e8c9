import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import css from './PayingCover.module.css'

/** Covers a page while the user is paying. */
export function PayingCover() {
  return (
    <div className={css.cover} role="status" aria-label="正在支付">
      <LoadingSpinner kind="page" color="var(--white)" />
    </div>
  )
}
