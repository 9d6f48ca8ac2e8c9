import { moments } from '~/core/moments'
import { sleep, unawaited } from '~/core/signals'
import { noticeEvents } from '~/im/events/noticeEvents'
import { isNotOhosPlatform } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { queueCoinDoubling } from './doubling/queueCoinDoubling'
import { keptPayments } from './pay/keptPayments'
import { walletEvents } from './walletEvents'

/** When purchases that were never finished are made good, after a login. */
const SETTLE_MS = 3000
/** Whether that is still to be done in this run. */
let isDue = true

export function start({ signal }: { signal: AbortSignal }): void {
  noticeEvents.listen({ GoldExpendPop: queueCoinDoubling }, { signal })
  // Heard here, since the view that has sold the membership may be closed, or another device may have paid for it.
  const joined = ({ success }: { success: boolean }) => success && moments.membershipChanged.run()
  walletEvents.listen({ OpenVipResult: joined }, { signal })
  settlePurchases(signal)
  unawaited(awaitPayments(signal), (error) => log.error('Earlier payments are not awaited', error))
}

/** Goes on to wait for what was paid for just before the page was loaded anew. Few users need the code for that. */
async function awaitPayments(signal: AbortSignal): Promise<void> {
  if (keptPayments.mine().length === 0) return
  const { coinPayments } = await import('./recharge/RechargeNotifier')
  const { membershipPayments } = await import('./vip/VipCenterNotifier')
  if (signal.aborted) return
  await Promise.all([coinPayments().resume(), membershipPayments().resume()])
}

/** Delivers what the user has bought in HarmonyOS's shop and never got, because the app ended or was offline. */
function settlePurchases(signal: AbortSignal): void {
  if (isNotOhosPlatform()) return
  const settle = async () => {
    isDue = false
    const { harmonyIap, MADE_GOOD } = await import('./pay/HarmonyIap')
    if ((await harmonyIap.compensateAll()) === 0 || signal.aborted) return
    showToast(MADE_GOOD)
    void moments.coinsBought.run()
  }
  if (isDue)
    unawaited(sleep(SETTLE_MS, signal).then(settle), (error) => log.error('Purchases stay unfinished', error))
  moments.networkBack.add(settle, { signal })
}
