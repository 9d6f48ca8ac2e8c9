import { LONGEST_MS, showToast, toastQueue } from './toast'

const SLOW_MS = 500

/** Says what the user waits for, until the service answers or they have left the page. */
export async function tellWhileSlow<T>(
  answer: Promise<T>,
  signal: AbortSignal,
  words = '加载中..',
): Promise<T> {
  if (signal.aborted) return answer
  const slow = setTimeout(() => showToast(words, LONGEST_MS), SLOW_MS)
  const stop = () => {
    clearTimeout(slow)
    toastQueue.withdraw(words)
  }
  signal.addEventListener('abort', stop, { once: true })
  // Whoever has left may read the same words on the next one by now.
  return answer.finally(() => signal.aborted || stop())
}
