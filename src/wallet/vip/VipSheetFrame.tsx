import type { ReactNode } from 'react'
import { perEdition } from '~/core/editions'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './VipSheetFrame.module.css'

const closePicture = perEdition({
  common: 'assets/images/mine/quilo_icon_vip_close.png',
  nolo: 'packages/brand_nolo/assets/images/nolo_vip/icon_close_grey_01.png',
})

/** A white sheet that leaves a strip of the page in sight, with a button that closes it. */
export function VipSheetFrame({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  return (
    <div className={css.sheet}>
      <div className={css.content}>{children}</div>
      <button type="button" className={css.close} aria-label="关闭" onClick={onClose}>
        <Asset name={closePicture()} width={24} height={24} fallback={<Icon name="close" />} />
      </button>
    </div>
  )
}
