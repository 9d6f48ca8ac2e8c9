import { isOhos } from '~/platform/current'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import type { PayChoices } from '../pay/PayOrder'
import { formatCouponCountdown } from './followCoupons'
import css from './NoloVip.module.css'
import type { ShownVip } from './useVipSeller'
import { checkPicture } from './VipAgreementRow'
import { VipPayButton } from './VipPayButton'
import type { VipSeller } from './VipSeller'

interface Props {
  seller: VipSeller
  vip: ShownVip
}

const picture = (name: string) => `packages/brand_nolo/assets/images/nolo_vip/${name}.png`

const ways: PayChoices = ['AlipayApp', 'WXPayApp']
const looks = {
  AlipayApp: { icon: 'icon_alipay', name: '支付宝' },
  WXPayApp: { icon: 'icon_wechat', name: '微信' },
}

/** The ways to pay, with a mark at the chosen one. */
export function PayTypeRow({ seller, vip }: Props) {
  const offered = ways.filter((way) => vip.info?.payTypes.includes(way))
  // HarmonyOS has a shop of its own.
  if (offered.length === 0 || isOhos()) return null
  return (
    <div className={css.ways} role="radiogroup" aria-label="支付方式">
      {offered.map((way) => (
        // biome-ignore lint/a11y/useSemanticElements: the native button cannot take this look
        <button
          key={way}
          type="button"
          role="radio"
          aria-checked={way === seller.way}
          className={css.way}
          onClick={() => seller.chosenWay.set(way)}
        >
          <Asset name={picture(looks[way].icon)} width={20} height={20} />
          <span>{looks[way].name}</span>
          <Asset name={checkPicture()(way === seller.way)} width={20} height={20} />
        </button>
      ))}
    </div>
  )
}

/** The pay button, and above it the selected plan's coupon with the time that is left. */
export function NoloPayArea({ seller, vip, size }: Props & { size: 'sheet' | 'page' }) {
  const { tpl, info } = vip
  const keepsPlace = size === 'sheet' && info?.tplList.some(({ coupon }) => coupon)
  return (
    <VipPayButton vip={vip} size={size}>
      {tpl?.coupon ? (
        <CouponRow seller={seller} money={tpl.coupon.money} />
      ) : (
        keepsPlace && <div className={css.couponPlace} />
      )}
    </VipPayButton>
  )
}

function CouponRow({ seller, money }: { seller: VipSeller; money: number }) {
  const seconds = useWatch(seller.couponSeconds)
  return (
    <p className={css.coupon}>
      <Asset name={picture('icon_vip_coupon_tag')} width={18} height={18} />
      <span>优惠券</span>
      {seconds > 0 ? (
        <>
          <small className={css.left}>{formatCouponCountdown(seconds)}后过期</small>
          <b>-￥{money}</b>
        </>
      ) : (
        <em>优惠券已过期</em>
      )}
    </p>
  )
}
