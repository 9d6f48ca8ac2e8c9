import { Asset } from '~/ui/pictures/Asset'
import { useGuarded } from '~/ui/useGuarded'
import css from './LocationBanner.module.css'

/** Asks for the position above a list that was loaded without one. */
export function LocationBanner({ onOpen }: { onOpen: () => Promise<void> }) {
  const [open, busy] = useGuarded(onOpen)
  return (
    <div className={css.banner}>
      <Asset name="assets/images/friends/icon_location_not_open.png" width={14} height={16} />
      <span className={css.text}>您还未开启定位，为您推荐</span>
      <button type="button" className={css.open} aria-busy={busy} onClick={() => void open()}>
        去开启
      </button>
    </div>
  )
}
