import { LottieStill } from '../motion/LottieStill'
import { LottieView } from '../motion/LottieView'
import css from './LottiePillButton.module.css'

interface Props {
  label: string
  /** The name of an animation of the app, 24 by 50: it reaches above the button. */
  animation: string
  playing?: boolean
  loop?: boolean
  onComplete?: () => void
  color: string
  ground: string
  busy?: boolean
  onTap: () => void
}

/** A small round button with an animation before its label. */
export function LottiePillButton({ label, color, ground, busy, onTap, ...props }: Props) {
  return (
    <button
      type="button"
      className={css.pill}
      style={{ color, background: ground }}
      aria-busy={busy}
      onClick={(event) => {
        // The button lies on a card that opens a page when it is tapped.
        event.stopPropagation()
        onTap()
      }}
    >
      {props.playing ? (
        <LottieView
          name={props.animation}
          width={24}
          height={50}
          loop={props.loop}
          onComplete={props.onComplete}
          className={css.animation}
        />
      ) : (
        <LottieStill name={props.animation} width={24} height={50} className={css.animation} />
      )}
      <span>{label}</span>
    </button>
  )
}
