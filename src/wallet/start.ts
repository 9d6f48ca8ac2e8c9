import { moments } from '~/core/moments'
import { isNotOhosPlatform } from '~/platform/current'

/** What was paid for in the shop of HarmonyOS and never given, because the app ended or was offline, is made good. */
export function start({ signal }: { signal: AbortSignal }): void {
  if (isNotOhosPlatform()) return
  const settle = async () => (await import('./pay/HarmonyIap')).harmonyIap.compensateAll()
  moments.purchasesDue.add(settle, { signal })
  moments.networkBack.add(settle, { signal })
}
