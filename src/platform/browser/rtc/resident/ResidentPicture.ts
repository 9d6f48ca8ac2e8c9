import type { Resident } from '../callFrames'

const [WIDTH, HEIGHT, PER_SECOND] = [480, 960, 15]
const BLINK_EVERY = 3.4
const BLINK = 0.14

/** Paints a person who breathes, sways a little, blinks, and moves the mouth with the voice. */
export class ResidentPicture {
  readonly ready: Promise<void>
  readonly #canvas = document.createElement('canvas')
  readonly #stream: MediaStream
  #painting: ReturnType<typeof setInterval> | undefined
  #layers: readonly CanvasImageSource[] = []

  constructor(
    looks: Resident,
    private readonly loudness: () => number,
  ) {
    this.#canvas.width = WIDTH
    this.#canvas.height = HEIGHT
    this.#canvas.getContext('2d')
    this.#stream = this.#canvas.captureStream(PER_SECOND)
    this.ready = this.#load([looks.backdrop as string, ...looks.faces])
  }

  get track(): MediaStreamTrack {
    return this.#stream.getVideoTracks()[0] as MediaStreamTrack
  }

  stop(): void {
    clearInterval(this.#painting)
    this.track.stop()
    this.#layers = []
    this.#canvas.width = 0
  }

  async #load(addresses: readonly string[]): Promise<void> {
    this.#layers = await Promise.all(addresses.map(paintOnce))
    this.#paint()
    this.#painting = setInterval(() => this.#paint(), 1000 / PER_SECOND)
  }

  #paint(): void {
    const [backdrop, still, blink, murmur, speak] = this.#layers
    const context = this.#canvas.getContext('2d')
    if (!backdrop || !still || !blink || !murmur || !speak || !context) return
    const seconds = performance.now() / 1000
    const loudness = this.loudness()
    const isBlinking = seconds % BLINK_EVERY < BLINK
    const face = isBlinking ? blink : loudness > 0.12 ? speak : loudness > 0.03 ? murmur : still
    context.drawImage(backdrop, 0, 0)
    context.save()
    // The person sways around the waist, which is out of sight, so that the head moves most.
    context.translate(WIDTH / 2, HEIGHT + 12)
    context.rotate(0.018 * Math.sin(seconds * 0.9) + 0.008 * Math.sin(seconds * 2.3))
    context.scale(1.02, 1.02 + 0.006 * Math.sin(seconds * 1.7))
    context.drawImage(face, -WIDTH / 2, -HEIGHT)
    context.restore()
  }
}

/** Paints a file on a canvas once, since the browser would work out a drawing anew for each picture. */
async function paintOnce(address: string): Promise<CanvasImageSource> {
  const image = new Image()
  // Without this the browser forbids filming a picture of another address.
  image.crossOrigin = 'anonymous'
  image.src = address
  await image.decode()
  const canvas = new OffscreenCanvas(WIDTH, HEIGHT)
  canvas.getContext('2d')?.drawImage(image, 0, 0, WIDTH, HEIGHT)
  return canvas
}
