import { oncePerFrame } from './oncePerFrame'

/** Runs something once what has been drawn until now can be seen. The returned function cancels it. */
export function afterPaint(run: () => void): () => void {
  const end = new AbortController()
  const go = () => !end.signal.aborted && run()
  oncePerFrame(() => setTimeout(go), end.signal)()
  return () => end.abort()
}
