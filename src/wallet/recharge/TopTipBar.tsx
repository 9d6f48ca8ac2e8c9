import { useState } from 'react'
import { Icon } from '~/ui/pictures/Icon'
import type { RechargeTopTips } from './RechargeRespDto'
import css from './TopTipBar.module.css'

interface Props {
  tips: RechargeTopTips | null | undefined
  /** Gives what a tap on "详情" does; null when there are no details. */
  details: (tips: RechargeTopTips) => (() => void) | null
}

/** A warning below the title, which the user can close. */
export function TopTipBar({ tips, details }: Props) {
  const [isClosed, setClosed] = useState(false)
  if (!tips || isClosed) return null
  const openDetails = details(tips)
  return (
    <div className={css.bar}>
      <button type="button" className={css.close} aria-label="关闭提示" onClick={() => setClosed(true)}>
        <Icon name="close" size={18} />
      </button>
      <p className={css.words}>{tips.content}</p>
      {openDetails && (
        <button type="button" className={css.details} onClick={openDetails}>
          详情
        </button>
      )}
    </div>
  )
}
