import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import css from './AnimatedTabIcon.module.css'

interface Props {
  animation: string
  selected: boolean
  /** Shown until the animation has come. */
  icon: string
}

/** Plays once each time its tab is selected, and rests on the first frame otherwise. */
export function AnimatedTabIcon({ animation, selected, icon }: Props) {
  return (
    <span className={css.icon}>
      <LottieView
        name={animation}
        width={30}
        height={30}
        loop={false}
        playing={selected}
        className={css.animation}
      />
      <Asset name={icon} width={30} height={30} className={css.still} />
    </span>
  )
}
