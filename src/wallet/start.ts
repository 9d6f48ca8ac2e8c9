import { moments } from '~/core/moments'
import { noticeEvents } from '~/im/events/noticeEvents'
import { isNotOhosPlatform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'
import { queueCoinDoubling } from './doubling/queueCoinDoubling'
import { reloadRechargeInfo } from './recharge/RechargeNotifier'
import { walletEvents } from './walletEvents'

export function start({ signal }: { signal: AbortSignal }): void {
  noticeEvents.listen({ GoldExpendPop: queueCoinDoubling }, { signal })
  // The view that has sold the membership may be gone by now, or it was paid for on another device.
  const joined = ({ success }: { success: boolean }) => success && moments.membershipChanged.run()
  walletEvents.listen({ OpenVipResult: joined }, { signal })
  settlePurchases(signal)
}

/** What was paid for in the shop of HarmonyOS and never given, because the app ended or was offline, is made good. */
function settlePurchases(signal: AbortSignal): void {
  if (isNotOhosPlatform()) return
  const settle = async () => {
    const { harmonyIap, MADE_GOOD } = await import('./pay/HarmonyIap')
    if ((await harmonyIap.compensateAll()) === 0 || signal.aborted) return
    showToast(MADE_GOOD)
    reloadRechargeInfo()
  }
  moments.purchasesDue.add(settle, { signal })
  moments.networkBack.add(settle, { signal })
}
