import { parseInt } from '~/core/json'
import { CODE, refuse } from '../../call'
import { feature } from '../../feature'
import type { Person } from '../../people/Person'
import { agoText } from '../../people/presence'
import type { World } from '../../world'
import { bindings } from '../account/bindings'
import { mannersOf } from './manners'
import { spendEarnings } from './spendEarnings'

/** The smallest sum that is paid out, in fen. */
const LEAST = 5000
/** How many of the latest earnings the page shows. */
const SHOWN = 10

/** The app to which the user's money is paid out; "" while neither is bound. HarmonyOS offers WeChat alone. */
function payeeOf(world: World, { id }: Person): string {
  if (bindings(world).has('alipay', id)) return '支付宝'
  return bindings(world).has('weixin', id) ? '微信' : ''
}

/** What the user has earned, how the money is paid out, and how well the user treats others. */
export const income = feature({
  endpoints: {
    'h5/income': ({ me, world }) => ({
      cash: world.ledger.cashOf(me.id),
      least: LEAST,
      realName: me.realName,
      payee: payeeOf(world, me),
      lines: world.ledger
        .linesOf(me.id)
        .filter(({ cash }) => cash !== 0)
        .slice(-SHOWN)
        .reverse()
        .map(({ title, cash, time }) => ({ title, cash, time: agoText(world.now() - time) })),
    }),

    /** Pays out what the user has earned. The request names the sum that the user has seen. */
    'h5/income/withdraw'({ me, world, body }) {
      if (!me.realName) throw refuse(CODE.badRequest, '请先完成实名认证')
      const payee = payeeOf(world, me)
      if (!payee) throw refuse(CODE.badRequest, '请先绑定支付宝或微信')
      const seen = parseInt(body.cash)
      if (seen < LEAST) throw refuse(CODE.badRequest, `满${LEAST / 100}元可以提现`)
      spendEarnings(world, me, { title: `提现到${payee}`, sum: seen, seen })
      return { paid: seen }
    },

    'h5/manners': ({ me, world }) => mannersOf(world, me),
  },
  help: () => `Earnings ("收益") are paid out from 50 yuan on, to users who have proved their name and bound Alipay or
  WeChat in "账号与安全". An order of "earnings" gives some, see below.`,
})
