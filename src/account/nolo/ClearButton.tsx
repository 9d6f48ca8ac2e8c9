import { Asset } from '~/ui/pictures/Asset'
import { BasicIcon } from '~/ui/pictures/BasicIcon'
import css from './ClearButton.module.css'
import { noloPicture } from './noloPicture'

/** Empties the field in which it stands. */
export const ClearButton = ({ onClear }: { onClear: () => void }) => (
  <button type="button" className={css.clear} aria-label="清除" onClick={onClear}>
    <Asset
      name={noloPicture('icon_register_close.png')}
      width={20}
      height={20}
      fallback={<BasicIcon name="close" size={16} />}
    />
  </button>
)
