import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { ObjectStorageUploader } from './ObjectStorageUploader'

const SHORTER_SIDE = 1080

/**
 * Puts a picture for everybody's eyes into the storage, without what the camera wrote into it, such as the place.
 * Null when it can't be done.
 */
export async function uploadCover(path: string, signal: AbortSignal): Promise<string | null> {
  const copy = await compressImageToJpeg(path, { shorterSide: SHORTER_SIDE, name: 'cover.jpg' })
  return copy && new ObjectStorageUploader(signal).uploadFile(copy.path, 'user/cover')
}
