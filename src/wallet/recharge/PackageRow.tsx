import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './PackageRow.module.css'
import type { RechargeTpl } from './RechargeRespDto'

interface Props {
  tpl: RechargeTpl
  disabled: boolean
  onBuy: (tpl: RechargeTpl) => void
}

/** A package of coins on the recharge page, in the page's colours. */
export function PackageRow({ tpl, disabled, onBuy }: Props) {
  const { beans, givenBeans, money, tips, leftTag } = tpl
  return (
    <button type="button" className={css.row} disabled={disabled} onClick={() => onBuy(tpl)}>
      <Asset
        name="assets/images/recharge/icon_coin_01.png"
        width={34}
        height={38}
        fit="contain"
        label={givenBeans > 0 ? '' : '金币'}
      />
      <span className={css.words}>
        <span className={css.coins}>
          <b>{beans - givenBeans}</b>
          {givenBeans > 0 && (
            <>
              +送<b className={css.given}>{givenBeans}</b>金币
            </>
          )}
        </span>
        {tips && <span className={css.tips}>{tips}</span>}
      </span>
      <b className={css.price}>¥ {money}</b>
      <CornerTag url={leftTag} />
    </button>
  )
}

/** A small picture over the corner of a package; nothing is shown until it has loaded. */
export function CornerTag({ url, height = 18 }: { url: string; height?: number }) {
  if (!url) return null
  return (
    <NetworkImageView
      url={url}
      width={58}
      height={height}
      fit="contain"
      placeholder={null}
      errorView={null}
      className={css.tag}
    />
  )
}
