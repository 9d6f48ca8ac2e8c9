/** These functions work on the pixels of pictures. The browser that draws the app does the work. */

/** The pixels of a picture. They take much memory, so whoever has read them closes them. */
export type Picture = (ImageBitmap | HTMLImageElement) & { close(): void }

/** Reads a picture upright, whichever way the camera was held. Rejects when the file is no picture. */
export async function readPicture(file: Blob): Promise<Picture> {
  try {
    return await createImageBitmap(file, { imageOrientation: 'from-image' })
  } catch (error) {
    // Before 17.2 Safari refuses this value, and without it a photo stays on its side. Only an element turns it there.
    if (error instanceof TypeError) return readByElement(file)
    throw error
  }
}

async function readByElement(file: Blob): Promise<Picture> {
  const picture = new Image()
  const address = URL.createObjectURL(file)
  picture.src = address
  await picture.decode().finally(() => URL.revokeObjectURL(address))
  return Object.assign(picture, { close: () => picture.removeAttribute('src') })
}

/** Paints a JPEG file. The ground is white, since JPEG knows no transparency. */
export function paintJpeg(
  width: number,
  height: number,
  quality: number,
  draw: (context: CanvasRenderingContext2D) => void,
): Promise<Blob> {
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No canvas')
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  draw(context)
  return writtenAs(canvas, 'image/jpeg', quality)
}

const FILM_MS = 8000
/** How long a film may have a description and no picture until the browser is helped on. */
const DESCRIBED_MS = 1000

/** The first picture of a film in its full size, as a PNG. Rejects when the film cannot be played here. */
export function firstPictureOf(film: Blob): Promise<Blob> {
  return withFilm(film, (video) => {
    const canvas = document.createElement('canvas')
    canvas.width = video.videoWidth
    canvas.height = video.videoHeight
    canvas.getContext('2d')?.drawImage(video, 0, 0)
    return writtenAs(canvas, 'image/png')
  })
}

export interface FilmSize {
  /** The length in ms. */
  readonly duration: number
  readonly width: number
  readonly height: number
}

/** Measures the length and the size of a film. Rejects when it cannot be played here. */
export function measureFilm(film: Blob): Promise<FilmSize> {
  return withFilm(film, async (video) => ({
    duration: Math.round((await lengthOf(video)) * 1000),
    width: video.videoWidth,
    height: video.videoHeight,
  }))
}

/** The length of a film in seconds. A film that a browser has just recorded tells its length only at its end. */
async function lengthOf(video: HTMLVideoElement): Promise<number> {
  if (Number.isFinite(video.duration)) return video.duration
  const atItsEnd = heard(video, 'seeked')
  video.currentTime = Number.MAX_SAFE_INTEGER
  await atItsEnd
  return Number.isFinite(video.duration) ? video.duration : video.currentTime
}

async function withFilm<T>(film: Blob, use: (video: HTMLVideoElement) => Promise<T>): Promise<T> {
  const video = document.createElement('video')
  video.muted = true
  video.playsInline = true
  video.preload = 'auto'
  const address = URL.createObjectURL(film)
  let jump: ReturnType<typeof setTimeout> | undefined
  // On phones Safari reads only a film's description until somebody plays the film or jumps in it. A jump at once would
  // break films that were recorded in Firefox.
  video.onloadedmetadata = () => {
    jump = setTimeout(() => {
      video.currentTime = 0
    }, DESCRIBED_MS)
  }
  try {
    const loaded = heard(video, 'loadeddata').finally(() => clearTimeout(jump))
    video.src = address
    await loaded
    return await use(video)
  } finally {
    video.removeAttribute('src')
    video.load()
    URL.revokeObjectURL(address)
  }
}

function heard(video: HTMLVideoElement, event: 'loadeddata' | 'seeked'): Promise<unknown> {
  return new Promise((resolve, reject) => {
    video.addEventListener(event, resolve, { once: true })
    video.onerror = () => reject(new Error(`The film cannot be played: ${video.error?.message}`))
    setTimeout(() => reject(new Error('The film does not load')), FILM_MS)
  })
}

function writtenAs(canvas: HTMLCanvasElement, type: string, quality?: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    canvas.toBlob(
      (blob) => {
        // An empty canvas frees its memory at once; phones allow only so many pixels in all.
        canvas.width = 0
        if (blob) resolve(blob)
        else reject(new Error('The picture could not be written'))
      },
      type,
      quality,
    )
  })
}
