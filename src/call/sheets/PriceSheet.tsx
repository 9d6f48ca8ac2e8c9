import type { ReactNode } from 'react'
import type { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { openAntiFraudGuide, openPlatformRules } from '~/call/safetyLinks'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { PriceOption } from './PriceOption'
import css from './PriceSheet.module.css'

/** A sheet with the portrait of the called person on its upper edge. */
export function PriceSheet({ headImage, children }: { headImage: string; children: ReactNode }) {
  return (
    <div className={css.sheet}>
      <span className={css.portrait}>
        <AvatarView url={headImage} size={80} />
      </span>
      {children}
    </div>
  )
}

interface PricesProps {
  options: readonly NetCallPrice[]
  /** The words in the last line. */
  warning: string
  onChoose: (option: NetCallPrice) => void
  /** Aborts when the sheet closes. */
  closed: AbortSignal
}

/** The ways to call somebody; the rules for calls stand below them. */
export function Prices({ options, warning, onChoose, closed }: PricesProps) {
  return (
    <>
      <div className={css.options} data-scrolls={options.length > 3}>
        {options.map((option, index) => (
          <PriceOption key={index} option={option} onTap={() => onChoose(option)} />
        ))}
      </div>
      <p className={css.rules}>
        请阅读
        <button type="button" onClick={() => openPlatformRules(closed)}>
          《平台规范》
        </button>
        <button type="button" onClick={() => openAntiFraudGuide(closed)}>
          《防诈骗指南》
        </button>
      </p>
      <p className={css.warning}>{warning}</p>
    </>
  )
}
