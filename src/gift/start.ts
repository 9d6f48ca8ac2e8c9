import { collectRebates } from './answer/rebates'

export function start({ signal }: { signal: AbortSignal }): void {
  collectRebates(signal)
}
