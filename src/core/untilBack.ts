import { isForeground } from './appState'
import { sleep } from './signals'

/** Time in which another app's answer arrives after the user has come back. Some phones lose the answer. */
const ANSWER_MS = 3000

/** Resolves when the user has left the app, has come back and has stayed for `ms`. Rejects when the signal aborts. */
export async function untilBack(signal: AbortSignal, ms = 0): Promise<void> {
  signal.throwIfAborted()
  await new Promise<void>((resolve, reject) => {
    let hasLeft = !isForeground.state
    const stop = isForeground.subscribe((isBack) => {
      if (isBack && hasLeft) end()
      hasLeft ||= !isBack
    })
    const end = () => {
      stop()
      signal.removeEventListener('abort', end)
      if (signal.aborted) reject(signal.reason)
      else resolve()
    }
    signal.addEventListener('abort', end, { once: true })
  })
  if (ms > 0) await sleep(ms, signal)
}

/** Waits for another app's answer; null when the user has been back for `ms` without an answer. */
export async function answerOrBack<T>(answer: Promise<T>, ms = ANSWER_MS): Promise<T | null> {
  const over = new AbortController()
  const silent = untilBack(over.signal, ms).then(() => null)
  return Promise.race([answer, silent]).finally(() => over.abort())
}
