import { forgetFile } from '~/media/forgetFile'
import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { showToast } from '~/ui/feedback/toast'
import { ObjectStorageUploader } from './ObjectStorageUploader'

const SHORTER_SIDE = 1080

/**
 * Uploads a picked picture that everybody may see, without what the camera wrote into it, such as the place. The picked
 * file is gone afterwards. Null after a failure, of which the user reads.
 */
export async function uploadCover(path: string, signal: AbortSignal): Promise<string | null> {
  const copy = await compressImageToJpeg(path, { shorterSide: SHORTER_SIDE, name: 'cover.jpg' })
  forgetFile(path)
  const key = copy && (await new ObjectStorageUploader(signal).uploadFile(copy.path, 'user/cover'))
  if (copy) forgetFile(copy.path)
  if (!key && !signal.aborted) showToast(copy ? '图片上传失败' : '图片无法读取，请换一张')
  return key
}
