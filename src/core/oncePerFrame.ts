/** Frames stop while the page is hidden; work must not. */
const HIDDEN_MS = 100

/** A function that runs before the next frame is drawn, once however often it is called until then. */
export function oncePerFrame(run: () => void, signal?: AbortSignal): () => void {
  let waiting = false
  return () => {
    if (waiting || signal?.aborted) return
    waiting = true
    const go = () => {
      if (!waiting) return
      waiting = false
      clearTimeout(timer)
      if (!signal?.aborted) run()
    }
    const hasFrames = typeof requestAnimationFrame === 'function'
    const timer = setTimeout(go, hasFrames ? HIDDEN_MS : 16)
    if (hasFrames) requestAnimationFrame(go)
  }
}
