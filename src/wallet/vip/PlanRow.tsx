import { currentEdition } from '~/core/editions'
import { Asset } from '~/ui/pictures/Asset'
import { CornerTag } from '../recharge/PackageRow'
import css from './PlanRow.module.css'
import type { ShownVip } from './useVipSeller'
import type { VipTpl } from './VipCenterInfo'
import type { VipSeller } from './VipSeller'

/** The plans side by side. The user pays for the selected one. */
export function PlanRow({ seller, vip }: { seller: VipSeller; vip: ShownVip }) {
  const plans = vip.info?.tplList ?? []
  if (plans.length === 0) return <p className={css.none}>暂无会员套餐</p>
  const Card = currentEdition().code === 'nolo' ? NoloPlanCard : PlanCard
  return (
    <div className={css.row} role="radiogroup" aria-label="会员套餐">
      {plans.map((tpl) => (
        // biome-ignore lint/a11y/useSemanticElements: the native button cannot take this look
        <button
          key={tpl.tplId}
          type="button"
          role="radio"
          aria-checked={tpl === vip.tpl}
          className={css.plan}
          data-edition={currentEdition().code}
          onClick={() => seller.vip.choose(tpl)}
        >
          <Card tpl={tpl} selected={tpl === vip.tpl} />
          <CornerTag url={tpl.leftTag} height={20} />
        </button>
      ))}
    </div>
  )
}

interface CardProps {
  tpl: VipTpl
  selected: boolean
}

function PlanCard({ tpl }: CardProps) {
  const saving = tpl.originalMoney - tpl.money
  return (
    <>
      <Words tpl={tpl} />
      <span className={css.badge}>{saving < 1 ? tpl.tips || '优惠多多' : `立省${saving}元`}</span>
    </>
  )
}

function NoloPlanCard({ tpl, selected }: CardProps) {
  const saving = tpl.originalMoney - tpl.money
  return (
    <>
      <Words tpl={tpl} />
      <span className={css.strip}>
        <Asset
          name={`packages/brand_nolo/assets/images/nolo_vip/bg_vip_bottom_title_${selected}.png`}
          width="100%"
          height={38}
          fit="fill"
        />
        <span>{saving >= 1 && `立省${saving}元`}</span>
      </span>
    </>
  )
}

const Words = ({ tpl: { tplName, money, originalMoney, sendMoney } }: { tpl: VipTpl }) => (
  <>
    <b className={css.name}>{tplName}</b>
    <span className={css.price} data-long={money > 99 && originalMoney > money}>
      <small>￥</small>
      <b>{money}</b>
      {originalMoney > money && <del>￥{originalMoney}</del>}
    </span>
    <span className={css.gift}>{sendMoney}</span>
  </>
)
