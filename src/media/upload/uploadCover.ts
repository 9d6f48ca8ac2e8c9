import { forgetFile } from '~/media/forgetFile'
import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { ObjectStorageUploader } from './ObjectStorageUploader'

const SHORTER_SIDE = 1080

/**
 * Uploads a picked picture that everybody may see, without what the camera wrote into it, such as the place. The picked
 * file is gone afterwards. Rejects with words for the user.
 */
export async function uploadCover(path: string, signal: AbortSignal): Promise<string> {
  const copy = await compressImageToJpeg(path, { shorterSide: SHORTER_SIDE, name: 'cover.jpg' })
  forgetFile(path)
  if (!copy) throw new Error('图片无法读取，请换一张')
  try {
    return await new ObjectStorageUploader(signal).uploadFile(copy.path, 'user/cover', '图片上传失败')
  } finally {
    forgetFile(copy.path)
  }
}
