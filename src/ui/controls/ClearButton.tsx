import { Asset } from '../pictures/Asset'
import { BasicIcon } from '../pictures/BasicIcon'
import css from './ClearButton.module.css'

interface Props {
  onClear: () => void
  /** The name of a picture of the app. */
  picture?: string
}

/** The button in a text field that empties the field. */
export const ClearButton = ({
  onClear,
  picture = 'assets/images/common/ic_phone_login_clear.png',
}: Props) => (
  <button type="button" className={css.clear} aria-label="清除" onClick={onClear}>
    <Asset name={picture} width={20} height={20} fallback={<BasicIcon name="close" size={16} />} />
  </button>
)
