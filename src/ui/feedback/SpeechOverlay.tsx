import { useWatch } from '../useWatch'
import css from './SpeechOverlay.module.css'
import { speech } from './say'

/**
 * Holds the words of `say` for screen readers. This element stands outside the pages, which are out of reach below a
 * sheet, and for as long as the app: screen readers hear only changes in a region that they know. New words are read
 * alone, without the earlier ones.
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
