import { Asset } from '../pictures/Asset'
import { Icon } from '../pictures/Icon'
import css from './CloseBelow.module.css'

interface Props {
  onClose: () => void
  /** The name of a picture of the app. */
  picture?: string
}

/** The round button below a popup that closes it. */
export const CloseBelow = ({ onClose, picture = 'assets/images/common/icon_close_round_02.png' }: Props) => (
  <button type="button" className={css.close} aria-label="关闭" onClick={onClose}>
    <Asset name={picture} width={28} height={28} fallback={<Icon name="close" size={28} />} />
  </button>
)
