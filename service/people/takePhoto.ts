import { createHash } from 'node:crypto'
import sharp from 'sharp'
import { keptFile } from '../keptFile'
import type { StoredObject } from '../ObjectStore'

const QUALITY = 82
/** The density at which a drawing gets as many pixels as its size says, in dots per inch. */
const DENSITY = 72

/**
 * Makes a photo of a drawing, as a phone would upload one: a list of photos scrolls better than a list of drawings.
 * `scale` multiplies the pixels of the drawing.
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

/** Gives the drawing another size, which it fills; what juts out is cut off. */
export const inSize = (drawing: string, width: number, height: number): string =>
  drawing.replace(
    /width="\d+" height="\d+"/,
    `width="${width}" height="${height}" preserveAspectRatio="xMidYMid slice"`,
  )
