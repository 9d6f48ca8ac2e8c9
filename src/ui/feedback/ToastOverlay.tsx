import { ErrorBoundary } from '../ErrorBoundary'
import { useWatch } from '../useWatch'
import css from './ToastOverlay.module.css'
import { toastQueue } from './toast'

export function ToastOverlay() {
  const toast = useWatch(toastQueue)
  return (
    <div className={css.overlay} role="status" aria-live="polite">
      {toast && (
        <ErrorBoundary key={toast.item.message}>
          <div className={css.toast} data-visible={toast.visible}>
            {toast.item.message}
          </div>
        </ErrorBoundary>
      )}
    </div>
  )
}
