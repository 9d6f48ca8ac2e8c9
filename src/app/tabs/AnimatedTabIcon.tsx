import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import css from './AnimatedTabIcon.module.css'

interface Props {
  animation: string
  selected: boolean
  /** The picture that is shown until the animation has loaded. */
  icon: string
}

/**
 * The icon of a tab: its animation plays once each time the tab is selected, and otherwise rests on its first frame.
 */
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
