import { paintJpeg, readPicture } from '../../pictures'
import type { Channel } from './Channel'

/** The quality of JPEG files, high enough that the next copy loses nothing. */
const QUALITY = 0.95
/** The longest side of a canvas, since some phones draw no larger one. */
const LARGEST = 4096

/** Cuts pieces out of pictures. */
export const imageCropper: Channel = ({ files }) => {
  const open = async (path: string) => {
    const file = await files.read(path)
    if (!file) throw new Error(`No file ${path}`)
    return readPicture(file)
  }
  const keep = (name: string, blob: Blob) => files.create(`${name}_${Date.now()}.jpg`, blob).path

  return {
    /** Makes a copy that is sharp enough to cut a square of the given size out of it. */
    async sampleImage({ path, maximumWidth, maximumHeight }) {
      const picture = await open(path)
      const scale = Math.min(
        1,
        LARGEST / Math.max(picture.width, picture.height),
        Math.max(maximumWidth / picture.width, maximumHeight / picture.height),
      )
      const [width, height] = [picture.width * scale, picture.height * scale]
      const sample = await paintJpeg(width, height, QUALITY, (context) =>
        context.drawImage(picture, 0, 0, width, height),
      )
      picture.close()
      return keep('sample', sample)
    },

    /** Cuts out an area, given in fractions of the picture. The picture was turned about the middle of the area. */
    async cropImage({ path, left, top, right, bottom, scale, angle }) {
      const picture = await open(path)
      const width = (right - left) * picture.width * scale
      const height = (bottom - top) * picture.height * scale
      const piece = await paintJpeg(width, height, QUALITY, (context) => {
        context.translate(width / 2, height / 2)
        context.rotate((angle * Math.PI) / 180)
        context.scale(scale, scale)
        context.drawImage(
          picture,
          (-(left + right) / 2) * picture.width,
          (-(top + bottom) / 2) * picture.height,
        )
      })
      picture.close()
      return keep('crop', piece)
    },
  }
}
