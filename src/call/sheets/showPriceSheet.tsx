import type { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { openAntiFraudGuide, openPlatformRules } from '~/call/safetyLinks'
import { openSheet } from '~/ui/dialogs/openDialog'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { PriceOption } from './PriceOption'
import css from './PriceSheet.module.css'

/** Shows what a call costs; gives the way to call that the user chose, or nothing. */
export const showPriceSheet = (
  headImage: string,
  options: readonly NetCallPrice[],
  signal?: AbortSignal,
): Promise<NetCallPrice | undefined> =>
  openSheet<NetCallPrice>(
    (close, closed) => (
      <div className={css.sheet}>
        <span className={css.portrait}>
          <AvatarView url={headImage} size={80} />
        </span>
        <div className={options.length > 3 ? css.list : css.row}>
          {options.map((option, index) => (
            <PriceOption key={index} option={option} onTap={() => close(option)} />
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
        <p className={css.warning}>严禁传播色情、低俗、暴力等违法违规内容</p>
      </div>
    ),
    { label: '通话价格', signal },
  )
