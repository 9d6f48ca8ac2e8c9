import { Asset } from '../pictures/Asset'
import { BasicIcon } from '../pictures/BasicIcon'
import css from './ClearButton.module.css'

interface Props {
  onClear: () => void
  /** A picture that belongs to the app. */
  picture?: string
}

/** Empties the field in which it stands. */
export const ClearButton = ({
  onClear,
  picture = 'assets/images/common/ic_phone_login_clear.png',
}: Props) => (
  <button type="button" className={css.clear} aria-label="清除" onClick={onClear}>
    <Asset name={picture} width={20} height={20} fallback={<BasicIcon name="close" size={16} />} />
  </button>
)
