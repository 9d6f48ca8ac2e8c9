import { sleep } from '~/core/signals'
import { wantsLessMotion } from '../wantsLessMotion'
import { playFrames } from './playFrames'
import { webpTimes, withLoopCount } from './webpTimes'

export interface WebpAnimation {
  readonly bytes: Uint8Array
  /** The number of rounds; 0 is for ever. */
  readonly loopCount: number
  readonly signal: AbortSignal
}

/**
 * Whether the browser can decode single pictures of an animation, which it does only on addresses with https or of the
 * machine itself.
 */
export const canDecode = (): boolean => 'ImageDecoder' in window

/** Draws the animation on a canvas, and resolves at its end. */
export async function drawWebp(canvas: HTMLCanvasElement, animation: WebpAnimation): Promise<void> {
  const { loopCount, signal } = animation
  const context = canvas.getContext('bitmaprenderer')
  const isGif = String.fromCharCode(...animation.bytes.subarray(0, 3)) === 'GIF'
  const type = isGif ? 'image/gif' : 'image/webp'
  const decoder = new ImageDecoder({ data: new Uint8Array(animation.bytes), type })
  const decode = async (frameIndex: number) => {
    const { image } = await decoder.decode({ frameIndex })
    const { duration } = image
    // A bitmap that is made ahead of its time costs the page half of what drawing the frame costs.
    const bitmap = await createImageBitmap(image).finally(() => image.close())
    return { duration, bitmap, close: () => bitmap.close() }
  }
  const show = ({ bitmap }: { bitmap: ImageBitmap }) => {
    if (canvas.width !== bitmap.width) canvas.width = bitmap.width
    if (canvas.height !== bitmap.height) canvas.height = bitmap.height
    context?.transferFromImageBitmap(bitmap)
  }
  try {
    // The number of pictures is known once the file and its tracks have been read.
    await Promise.all([decoder.completed, decoder.tracks.ready])
    signal.throwIfAborted()
    const count = decoder.tracks.selectedTrack?.frameCount ?? 1
    if (!wantsLessMotion()) return await playFrames({ count, decode }, { loopCount, show, signal })
    // Users who want less motion see one picture from the middle, for as long as the animation would last.
    const frame = await decode(Math.floor(count / 2))
    show(frame)
    frame.close()
    await itsTime(animation)
  } finally {
    decoder.close()
  }
}

/** Lets the browser play the animation by itself, and resolves at its end. */
export async function showWebp(picture: HTMLImageElement, animation: WebpAnimation): Promise<void> {
  const bytes = withLoopCount(animation.bytes, animation.loopCount)
  const address = URL.createObjectURL(new Blob([bytes], { type: 'image/webp' }))
  try {
    picture.src = address
    await picture.decode()
    await itsTime(animation)
  } finally {
    URL.revokeObjectURL(address)
  }
}

async function itsTime({ bytes, loopCount, signal }: WebpAnimation): Promise<void> {
  const { roundMs } = webpTimes(bytes)
  if (loopCount > 0 || roundMs === 0) return sleep(roundMs * loopCount, signal)
  await new Promise((_, end) => signal.addEventListener('abort', end, { once: true }))
}
