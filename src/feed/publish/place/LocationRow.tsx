import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import page from '../PublishPage.module.css'
import css from './LocationRow.module.css'

interface Props {
  /** The chosen place; without one, the city. */
  text: string
  /** Whether the phone is finding out where it is. */
  locating: boolean
  onChoose: () => void
  onClear: () => void
}

export function LocationRow({ text, locating, onChoose, onClear }: Props) {
  return (
    <div className={`${page.row} ${css.row}`}>
      <Asset name="assets/images/dynamic_publish/icon_dynamic_location.png" width={22} height={22} />
      添加位置
      <span className={css.value} data-chosen={text !== ''}>
        <button type="button" className={css.choose} onClick={onChoose}>
          {text || '你在哪里？'}
        </button>
        {text !== '' && (
          <button type="button" className={css.clear} aria-label="清除位置" onClick={onClear}>
            <Asset name="assets/images/dynamic_publish/icon_close_dynamic.png" width={14} height={14} />
          </button>
        )}
      </span>
      {locating ? (
        <LoadingSpinner kind="micro" />
      ) : (
        <Asset name="assets/images/dynamic_publish/icon_arrow_msg_setting.png" width={16} height={16} />
      )}
    </div>
  )
}
