import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { paintJpeg, readPicture } from '~/platform/pictures'

interface Options {
  /** The greatest length of the shorter side, in px. Smaller pictures keep their size. */
  readonly shorterSide: number
  /** The quality of the JPEG, from 0 to 100. */
  readonly quality?: number
  /** The name of the new file. */
  readonly name: string
}

interface SmallPicture {
  readonly path: string
  readonly width: number
  readonly height: number
}

/** Makes a small upright copy of a picture, without what the camera wrote into it. Null after a failure. */
export async function compressImageToJpeg(
  path: string,
  { shorterSide, quality = 85, name }: Options,
): Promise<SmallPicture | null> {
  try {
    const file = await platform.files.read(path)
    if (!file) return null
    const picture = await readPicture(file)
    const shrink = Math.max(1, Math.min(picture.width, picture.height) / shorterSide)
    const width = Math.round(picture.width / shrink)
    const height = Math.round(picture.height / shrink)
    const blob = await paintJpeg(width, height, quality / 100, (context) =>
      context.drawImage(picture, 0, 0, width, height),
    )
    picture.close()
    return { path: platform.files.create(name, blob).path, width, height }
  } catch (error) {
    log.error('图片压缩失败: ', error)
    return null
  }
}
