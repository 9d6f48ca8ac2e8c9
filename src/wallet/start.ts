import { moments } from '~/core/moments'
import { noticeEvents } from '~/im/events/noticeEvents'
import { isNotOhosPlatform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'
import { queueCoinDoubling } from './doubling/queueCoinDoubling'
import { walletEvents } from './walletEvents'

export function start({ signal }: { signal: AbortSignal }): void {
  noticeEvents.listen({ GoldExpendPop: queueCoinDoubling }, { signal })
  // Heard here, since the view that has sold the membership may be closed, or another device may have paid for it.
  const joined = ({ success }: { success: boolean }) => success && moments.membershipChanged.run()
  walletEvents.listen({ OpenVipResult: joined }, { signal })
  settlePurchases(signal)
}

/** Delivers what the user has bought in HarmonyOS's shop and never got, because the app ended or was offline. */
function settlePurchases(signal: AbortSignal): void {
  if (isNotOhosPlatform()) return
  const settle = async () => {
    const { harmonyIap, MADE_GOOD } = await import('./pay/HarmonyIap')
    if ((await harmonyIap.compensateAll()) === 0 || signal.aborted) return
    showToast(MADE_GOOD)
    void moments.coinsChanged.run()
  }
  moments.purchasesDue.add(settle, { signal })
  moments.networkBack.add(settle, { signal })
}
