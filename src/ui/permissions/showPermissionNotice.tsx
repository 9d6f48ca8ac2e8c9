import { openLayer } from '../layers'
import css from './showPermissionNotice.module.css'

const STAY_MS = 6000

/**
 * Says at the top of the screen what a permission is for, while the system asks. Returns a function that hides the
 * notice.
 */
export function showPermissionNotice(title: string, text: string): () => void {
  const notice = openLayer(
    () => (
      <div className={css.notice} role="status">
        <strong>{title}</strong>
        <p>{text}</p>
      </div>
    ),
    { level: 'alarm' },
  )
  const timer = setTimeout(notice.close, STAY_MS)
  return () => {
    clearTimeout(timer)
    notice.close()
  }
}
