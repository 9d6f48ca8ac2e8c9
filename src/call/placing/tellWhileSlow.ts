import { showToast, toastQueue } from '~/ui/feedback/toast'

/** What a caller reads while the service has not answered. */
export const PLACING = '正在呼叫对方，等待接通'
const SLOW_MS = 500
const LONGEST_MS = 60_000

/** Says what the user waits for, until the service answers or they have left the page. */
export async function tellWhileSlow<T>(answer: Promise<T>, signal: AbortSignal, words = PLACING): Promise<T> {
  const slow = setTimeout(() => showToast(words, LONGEST_MS), SLOW_MS)
  const stop = () => {
    clearTimeout(slow)
    toastQueue.withdraw(words)
  }
  signal.addEventListener('abort', stop, { once: true })
  // Whoever has left may read the same words for their next call by now.
  return answer.finally(() => signal.aborted || stop())
}
