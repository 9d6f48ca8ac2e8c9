import { tellWhileSlow } from '~/ui/feedback/tellWhileSlow'

export const PLACING = '正在呼叫对方，等待接通'

/** Says that the call is being placed, until the service answers or the caller has left the page. */
export const tellWhilePlacing = <T>(answer: Promise<T>, signal: AbortSignal): Promise<T> =>
  tellWhileSlow(answer, signal, PLACING)
