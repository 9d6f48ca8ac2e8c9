import { createHash } from 'node:crypto'
import sharp from 'sharp'
import { keptFile } from '../keptFile'
import type { StoredObject } from '../ObjectStore'

const QUALITY = 82
/** Dots to an inch, where a drawing has as many pixels as it says. */
const DENSITY = 72

/**
 * Makes a photo of a drawing, as people's phones would upload one. To a browser each drawing is a page of its own: a
 * list of them scrolls worse than one of photos. `scale` gives it more pixels than the drawing names.
 */
export async function takePhoto(drawing: string, scale = 1): Promise<StoredObject> {
  const name = createHash('sha1').update(drawing).update(String(scale)).digest('hex').slice(0, 16)
  const bytes = await keptFile(`photos/${name}.jpg`, () =>
    sharp(Buffer.from(drawing), { density: DENSITY * scale })
      .jpeg({ quality: QUALITY })
      .toBuffer(),
  )
  return { type: 'image/jpeg', bytes: Buffer.from(bytes) }
}

/** The same drawing in another size, of which it fills all. */
export const inSize = (drawing: string, width: number, height: number): string =>
  drawing.replace(
    /width="\d+" height="\d+"/,
    `width="${width}" height="${height}" preserveAspectRatio="xMidYMid slice"`,
  )
