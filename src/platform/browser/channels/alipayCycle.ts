import { orderNoOf } from './alipay'
import type { Channel } from './Channel'
import { openCashier } from './openCashier'

/** Signing a payment that repeats. The app learns only from the service how it has ended. */
export const alipayCycle: Channel = ({ openApp }) => ({
  isAlipayInstalled: async () =>
    fetch('/web/cashier.html', { method: 'HEAD' }).then(
      ({ ok }) => ok,
      () => false,
    ),
  startCycleSign: async ({ signParams }) => {
    await openCashier(openApp, 'alipay', orderNoOf(signParams))
    return null
  },
})
