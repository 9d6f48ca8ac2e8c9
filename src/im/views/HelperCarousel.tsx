import { useEffect, useState } from 'react'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { useFocusByKeys } from '~/ui/useFocusByKeys'
import { useResting } from '~/ui/useResting'
import { useShown } from '~/ui/useShown'
import type { TopActInfo } from '../models/ChatHomeInfo'
import css from './HelperCarousel.module.css'
import { HelperEntryCard } from './HelperEntryCard'

const STAY_MS = 2000
const CALM_STAY_MS = 8000
/** The number of changes after which the carousel rests until the next touch. */
const MOST_STEPS = 5

/** Shows the entries by turns. Each time an entry comes, it shows another of its messages. */
export function HelperCarousel({ entries }: { entries: readonly TopActInfo[] }) {
  const [step, setStep] = useState(0)
  const stay = wantsLessMotion() ? CALM_STAY_MS : STAY_MS
  const isResting = useResting(MOST_STEPS * stay)
  const shown = useShown()
  const [isFocused, focusListeners] = useFocusByKeys()
  const hasMore = entries.length > 1 || (entries[0]?.receiveMessages.length ?? 0) > 1
  const moves = shown && hasMore && !isFocused && !isResting
  useEffect(() => {
    if (!moves) return
    const timer = setInterval(() => setStep((step) => step + 1), stay)
    return () => clearInterval(timer)
  }, [moves, stay])

  const card = (at: number, place: string) => {
    const entry = entries[at % entries.length]
    return (
      entry && (
        <div key={at} className={place} inert={at !== step}>
          <HelperEntryCard entry={entry} turn={Math.floor(at / entries.length)} />
        </div>
      )
    )
  }
  return (
    <div className={css.carousel} {...focusListeners}>
      {step > 0 && card(step - 1, css.leaving!)}
      {card(step, step > 0 ? css.coming! : css.first!)}
    </div>
  )
}
