import { orderNoOf } from './alipay'
import type { Channel } from './Channel'
import { numberOfPhone } from './numberOfPhone'
import { openCashier } from './openCashier'

/** Lets the user sign a payment that repeats. Only the service tells the app how this has ended. */
export const alipayCycle: Channel = ({ openApp, addresses }) => ({
  isAlipayInstalled: async () => (await numberOfPhone(addresses.web)) !== '',
  startCycleSign: async ({ signParams }) => {
    await openCashier(openApp, 'alipay', orderNoOf(signParams))
    return null
  },
})
