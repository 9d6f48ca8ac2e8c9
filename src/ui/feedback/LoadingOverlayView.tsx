import type { Watchable } from '~/core/Notifier'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { useWatch } from '../useWatch'
import css from './LoadingOverlayView.module.css'
import type { LoadingOverlay } from './loading'

export function LoadingOverlayView({ overlay }: { overlay: Watchable<LoadingOverlay> }) {
  const { text, onCancel } = useWatch(overlay)
  return (
    <div className={css.barrier} role="alert" aria-busy="true">
      <div className={css.box}>
        <LoadingSpinner kind="button" size={24} color="var(--white)" />
        <span className={css.text}>{text}</span>
        {onCancel && (
          <button type="button" className={css.cancel} onClick={onCancel}>
            取消
          </button>
        )}
      </div>
    </div>
  )
}
