import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { ObjectStorageUploader } from './ObjectStorageUploader'

const SHORTER_SIDE = 1080

/**
 * Uploads a picture that everybody may see, without what the camera wrote into it, such as the place. Null after a
 * failure.
 */
export async function uploadCover(path: string, signal: AbortSignal): Promise<string | null> {
  const copy = await compressImageToJpeg(path, { shorterSide: SHORTER_SIDE, name: 'cover.jpg' })
  return copy && new ObjectStorageUploader(signal).uploadFile(copy.path, 'user/cover')
}
