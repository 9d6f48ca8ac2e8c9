import { LottieView } from '~/ui/motion/LottieView'
import { Icon, type IconName } from '~/ui/pictures/Icon'
import css from './AnimatedTabIcon.module.css'

interface Props {
  animation: string
  selected: boolean
  /** Shown when the animation does not come. */
  icon: IconName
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
      <Icon name={icon} size={26} className={css.fallback} />
    </span>
  )
}
