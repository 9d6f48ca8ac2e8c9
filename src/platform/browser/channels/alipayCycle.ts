import { orderNoOf } from './alipay'
import type { Channel } from './Channel'
import { numberOfPhone } from './numberOfPhone'
import { openCashier } from './openCashier'

/** Signing a payment that repeats. The app learns only from the service how it has ended. */
export const alipayCycle: Channel = ({ openApp, addresses }) => ({
  isAlipayInstalled: async () => (await numberOfPhone(addresses.web)) !== '',
  startCycleSign: async ({ signParams }) => {
    await openCashier(openApp, 'alipay', orderNoOf(signParams))
    return null
  },
})
