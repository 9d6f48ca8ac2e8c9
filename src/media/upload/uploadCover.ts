import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { showToast } from '~/ui/feedback/toast'
import { ObjectStorageUploader } from './ObjectStorageUploader'

const SHORTER_SIDE = 1080

/**
 * Uploads a picture that everybody may see, without what the camera wrote into it, such as the place. Null after a
 * failure, of which the user reads.
 */
export async function uploadCover(path: string, signal: AbortSignal): Promise<string | null> {
  const copy = await compressImageToJpeg(path, { shorterSide: SHORTER_SIDE, name: 'cover.jpg' })
  const key = copy && (await new ObjectStorageUploader(signal).uploadFile(copy.path, 'user/cover'))
  if (!key && !signal.aborted) showToast(copy ? '图片上传失败' : '图片无法读取，请换一张')
  return key
}
