/** A picture to be shared: all that belongs to it is loaded, so that it can be painted at any time. */
export interface Poster {
  /** As large as it is shown on a phone. */
  readonly width: number
  readonly height: number
  readonly paint: (context: CanvasRenderingContext2D) => void
}

/** A poster is looked at on other phones and zoomed into. */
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

/** The whole poster as a PNG, also while its animation is still playing; none when the browser cannot make one. */
export function capturePosterPng(poster: Poster): Promise<Blob | null> {
  const canvas = document.createElement('canvas')
  paintPoster(canvas, poster)
  return new Promise((resolve) => canvas.toBlob(resolve, 'image/png'))
}
