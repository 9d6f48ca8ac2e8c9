/** A picture to be shared. All its parts are loaded, so it can be painted at any time. */
export interface Poster {
  /** The size on a phone's screen, in CSS pixels. */
  readonly width: number
  readonly height: number
  readonly paint: (context: CanvasRenderingContext2D) => void
}

/** Pixels painted for each CSS pixel, so that posters stay sharp on other phones and when zoomed. */
const PIXELS = 3

export function paintPoster(canvas: HTMLCanvasElement, { width, height, paint }: Poster): void {
  canvas.width = Math.ceil(width * PIXELS)
  canvas.height = Math.ceil(height * PIXELS)
  const context = canvas.getContext('2d')
  if (!context) return
  context.scale(PIXELS, PIXELS)
  context.imageSmoothingQuality = 'high'
  paint(context)
}

/** Gives the whole poster as a PNG, even while its animation is playing; null when the browser can't make one. */
export function capturePosterPng(poster: Poster): Promise<Blob | null> {
  const canvas = document.createElement('canvas')
  paintPoster(canvas, poster)
  return new Promise((resolve) => canvas.toBlob(resolve, 'image/png'))
}
