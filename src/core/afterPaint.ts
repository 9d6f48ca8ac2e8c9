import { oncePerFrame } from './oncePerFrame'

/** Runs something as soon as the user can see what has been drawn until now. The returned function cancels it. */
export function afterPaint(run: () => void): () => void {
  const end = new AbortController()
  const go = () => !end.signal.aborted && run()
  oncePerFrame(() => setTimeout(go), end.signal)()
  return () => end.abort()
}

/** Resolves as soon as the user can see what has been drawn until now. */
export const painted = (): Promise<void> => new Promise((resolve) => void afterPaint(resolve))
