import type { Watchable } from '~/core/Notifier'
import { useWatch } from '~/ui/useWatch'
import css from './GoldExpendBubble.module.css'

/** Says for a few seconds why a message was refused, and what would help. */
export function GoldExpendBubble({ text }: { text: Watchable<string> }) {
  const shown = useWatch(text).trim()
  return (
    shown && (
      <p className={css.bubble} role="status">
        {shown}
      </p>
    )
  )
}
