/**
 * Makes a function that runs at once, and then at most once in `ms` however often it is called; the last call is never
 * lost. For redraws there is `oncePerFrame`.
 */
export function throttled(run: () => void, ms: number, signal?: AbortSignal): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null
  let again = false
  const go = () => {
    again = false
    timer = setTimeout(() => {
      timer = null
      if (again) go()
    }, ms)
    run()
  }
  signal?.addEventListener('abort', () => clearTimeout(timer ?? undefined), { once: true })
  return () => {
    if (signal?.aborted) return
    if (timer === null) go()
    else again = true
  }
}
