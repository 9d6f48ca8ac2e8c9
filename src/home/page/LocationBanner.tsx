import { Asset } from '~/ui/pictures/Asset'
import { useGuarded } from '~/ui/useGuarded'
import type { HomeLook } from './HomeLook'
import css from './LocationBanner.module.css'

interface Props {
  sign: HomeLook['locationOff']
  onOpen: () => Promise<void>
}

/** Asks for the position, above a list that was loaded without one. */
export function LocationBanner({ sign, onOpen }: Props) {
  const [open, busy] = useGuarded(onOpen)
  return (
    <div className={css.banner}>
      <Asset {...sign} />
      <span className={css.text}>您还未开启定位，为您推荐</span>
      <button type="button" className={css.open} aria-busy={busy} onClick={() => void open()}>
        去开启
      </button>
    </div>
  )
}
