import { readPicture } from '~/platform/pictures'

/** Whether a file is a picture that can be read here. */
export async function isPicture(file: Blob): Promise<boolean> {
  const picture = await readPicture(file).catch(() => null)
  picture?.close()
  return picture !== null
}
