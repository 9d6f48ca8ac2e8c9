import type { Watchable } from '~/core/Notifier'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { useWatch } from '../useWatch'
import css from './LoadingOverlayView.module.css'

export function LoadingOverlayView({ text }: { text: Watchable<string> }) {
  return (
    <div className={css.barrier} role="alert" aria-busy="true">
      <div className={css.box}>
        <LoadingSpinner kind="button" size={24} color="var(--white)" />
        <span className={css.text}>{useWatch(text)}</span>
      </div>
    </div>
  )
}
