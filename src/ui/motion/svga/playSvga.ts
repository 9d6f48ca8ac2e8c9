import { wantsLessMotion } from '../wantsLessMotion'
import { drawSvga } from './drawSvga'
import type { SvgaMovie } from './SvgaMovie'

interface Playing {
  /** The number of rounds; 0 is for ever. */
  loops: number
  signal: AbortSignal
}

/** Plays an animation and ends on its last frame, which stays. Users who want less motion see one picture. */
export async function playSvga(
  context: CanvasRenderingContext2D,
  movie: SvgaMovie,
  { loops, signal }: Playing,
): Promise<void> {
  const last = movie.frames - 1
  if (wantsLessMotion()) return drawSvga(context, movie, loops === 0 ? 0 : last)
  const startedAt = performance.now()
  for (let shown = -1; ; await nextPicture(signal)) {
    const passed = Math.floor(((performance.now() - startedAt) * movie.fps) / 1000)
    const isOver = loops > 0 && passed >= loops * movie.frames
    const frame = isOver ? last : passed % movie.frames
    if (frame !== shown) drawSvga(context, movie, frame)
    if (isOver) return
    shown = frame
  }
}

function nextPicture(signal: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    requestAnimationFrame(() => (signal.aborted ? reject(signal.reason) : resolve()))
  })
}
