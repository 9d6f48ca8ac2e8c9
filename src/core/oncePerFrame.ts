/** Time after which the work runs without a frame, since a hidden page draws none. */
const HIDDEN_MS = 100

/** Makes a function whose work runs before the next frame is drawn, once however often it is called until then. */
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
