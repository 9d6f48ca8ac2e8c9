import { collectRebates } from './answer/rebates'
import { showInterruptedGifts } from './panel/giftsInPayment'

export function start({ signal }: { signal: AbortSignal }): void {
  collectRebates(signal)
  showInterruptedGifts(signal)
}
