import { sleep } from '~/core/signals'
import { log } from '~/platform/log'

/** A decoded picture of an animation; it holds memory until it is closed. */
export interface Frame {
  /** In µs; null when the file doesn't say it. */
  readonly duration: number | null
  close(): void
}

export interface FrameSource<F extends Frame> {
  readonly count: number
  decode(index: number): Promise<F>
}

interface Playing<F> {
  /** The number of rounds; 0 is for ever. */
  loopCount: number
  /** Draws a picture, which is closed right afterwards. */
  show: (frame: F) => void
  signal: AbortSignal
}

/** The duration of pictures that name none. */
const USUAL_MS = 1000 / 30

/**
 * Shows the pictures of an animation, each at its time since the start, so that a late picture delays no other. While a
 * picture is in sight, the next is decoded. Rejects with the signal's reason, or when a picture cannot be decoded.
 */
export async function playFrames<F extends Frame>(
  source: FrameSource<F>,
  { loopCount, show, signal }: Playing<F>,
): Promise<void> {
  const all = source.count <= 1 ? 1 : loopCount > 0 ? loopCount * source.count : Number.POSITIVE_INFINITY
  let next: Promise<F | null> = Promise.resolve(null)
  let startedAt = -1
  let due = 0
  try {
    for (let shown = 0; shown < all; shown++) {
      const frame = (await next) ?? (await source.decode(shown % source.count))
      next = Promise.resolve(null)
      const { duration } = frame
      try {
        signal.throwIfAborted()
        show(frame)
      } finally {
        frame.close()
      }
      if (startedAt < 0) startedAt = performance.now()
      if (all === 1) return
      if (shown + 1 < all) {
        // A frame that fails here is decoded again when it is due.
        next = source.decode((shown + 1) % source.count).catch((error) => {
          if (!signal.aborted) log.error('WebpAnimationImage prefetch error: ', error)
          return null
        })
      }
      due += duration ? duration / 1000 : USUAL_MS
      await sleep(Math.max(0, startedAt + due - performance.now()), signal)
    }
    const took = performance.now() - startedAt
    log(
      `[WebpAnim] finished: shownFrames=${all} expectedTotal=${Math.round(due)}ms wallClockTotal=${Math.round(took)}ms overrun=${Math.round(took - due)}ms`,
    )
  } finally {
    void next.then((frame) => frame?.close())
  }
}
