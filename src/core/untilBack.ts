import { isForeground } from './appState'

/** Ends when the user has left the app and has come back, or with the signal. */
export async function untilBack(signal: AbortSignal): Promise<void> {
  if (signal.aborted) return
  await new Promise<void>((resolve) => {
    let hasLeft = !isForeground.state
    const end = () => {
      stop()
      signal.removeEventListener('abort', end)
      resolve()
    }
    const stop = isForeground.subscribe((isBack) => {
      if (isBack && hasLeft) end()
      hasLeft ||= !isBack
    })
    signal.addEventListener('abort', end, { once: true })
  })
}
