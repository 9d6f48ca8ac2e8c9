import { platform } from '~/platform/current'
import { compressImageToJpeg } from './compressImageToJpeg'
import { isPicture } from './isPicture'

/** The size in px to which pictures are reduced; larger ones would only take longer to send and to load. */
const SHORTER_SIDE = 1440

/**
 * Copies a picture for others to see, without its name and what the camera has written into it, such as the place. A GIF
 * keeps its bytes, since it may move. Null when the picture can't be read.
 */
export async function copyForOthers(path: string): Promise<string | null> {
  const file = await platform.files.read(path)
  if (file?.type === 'image/gif')
    return (await isPicture(file)) ? platform.files.create('picture.gif', file).path : null
  const copy = await compressImageToJpeg(path, { shorterSide: SHORTER_SIDE, name: 'picture.jpg' })
  return copy?.path ?? null
}
