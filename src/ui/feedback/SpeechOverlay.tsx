import { useWatch } from '../useWatch'
import css from './SpeechOverlay.module.css'
import { speech } from './say'

/**
 * What `say` was given. It stands outside the pages, which are out of reach below a sheet, and for as long as the app:
 * screen readers hear only what changes in a region that they know. New words are read alone, without those before.
 */
export function SpeechOverlay() {
  const words = useWatch(speech)
  return (
    <div className={css.hidden} role="status" aria-atomic="false">
      {words.map(({ id, text }) => (
        <p key={id}>{text}</p>
      ))}
    </div>
  )
}
