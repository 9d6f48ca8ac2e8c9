import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { readPicture } from '~/platform/pictures'

export interface PreparedPicture {
  readonly path: string
  readonly width: number
  readonly height: number
}

/** A copy that is small enough to send, without what the camera wrote into it. Null when it can't be made. */
export async function preparePicture(path: string): Promise<PreparedPicture | null> {
  const file = await compressImageToJpeg(path, {
    minWidth: 1024,
    minHeight: 1024,
    name: `compressed_${Date.now()}.jpg`,
  })
  if (!file) return null
  log(`图片压缩成功: ${file.path}`)
  try {
    const picture = await readPicture((await platform.files.read(file.path)) as Blob)
    const { width, height } = picture
    picture.close()
    return { path: file.path, width, height }
  } catch (error) {
    log.error('图片选择和处理失败: ', error)
    return null
  }
}
