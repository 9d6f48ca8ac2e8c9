import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import type { PayChoices, PayType } from './PayOrder'
import css from './PayTypeSheet.module.css'

export interface Priced {
  /** The price in yuan. */
  readonly money: number
  /** The number of coins; missing when something else is sold. */
  readonly beans?: number
  /** The name of what is sold, if it isn't coins. */
  readonly name?: string
  /** Extra coins for users who pay by Alipay; empty when there are none. */
  readonly givenBeansForAlipay?: string
}

const ways = {
  WXPayApp: { icon: 'icon_pay_wx', name: '微信支付', look: css.weChat },
  AlipayApp: { icon: 'icon_pay_ali', name: '支付宝支付', look: css.alipay },
} as const

export interface PayTypeSheetOptions {
  /** The ways to pay that the service offers. */
  readonly offered: readonly PayType[]
  readonly signal: AbortSignal
  readonly look?: 'common' | 'nolo'
}

/** Asks how the user wants to pay. Resolves with undefined when they close the sheet. */
export function showPayTypeSheet(
  priced: Priced,
  { offered, signal, look = 'common' }: PayTypeSheetOptions,
): Promise<PayType | undefined> {
  return openSheet<PayType>(
    (close) => <PayTypeSheet {...priced} offered={offered} look={look} close={close} />,
    { label: '选择支付方式', signal },
  )
}

interface Props extends Priced {
  offered: readonly PayType[]
  look: 'common' | 'nolo'
  close: CloseDialog<PayType>
}

function PayTypeSheet({ money, beans, name, givenBeansForAlipay = '', offered, look, close }: Props) {
  // Alipay comes first for memberships, since only Alipay renews them automatically.
  const order: PayChoices = look === 'nolo' || name ? ['AlipayApp', 'WXPayApp'] : ['WXPayApp', 'AlipayApp']
  const shown = order.filter((payType) => offered.includes(payType))
  const hasHeader = money > 0 && beans !== 0
  return (
    <div className={css.sheet} data-look={look}>
      <div className={css.header}>
        {hasHeader && beans !== undefined && (
          <p className={css.coins}>
            <Asset name="assets/images/recharge/icon_coin_01.png" width={34} height={38} fit="contain" />
            <b>{beans}</b>
            <small>金币</small>
          </p>
        )}
        {hasHeader && name && <b className={css.name}>{name}</b>}
        {hasHeader && (
          <p className={css.price}>
            需支付：<small>¥</small>
            <b>{money}</b>
          </p>
        )}
        <button type="button" className={css.close} aria-label="关闭" onClick={() => close()}>
          <Icon name="close" />
        </button>
      </div>
      {shown.map((payType) => {
        const { icon, name, look } = ways[payType]
        return (
          <button key={payType} type="button" className={`${css.way} ${look}`} onClick={() => close(payType)}>
            <Asset name={`assets/images/recharge/${icon}.png`} width={28} height={28} />
            {name}
            {payType === 'AlipayApp' && givenBeansForAlipay && (
              <span className={css.bonus}>加赠{givenBeansForAlipay}金币</span>
            )}
          </button>
        )
      })}
    </div>
  )
}
