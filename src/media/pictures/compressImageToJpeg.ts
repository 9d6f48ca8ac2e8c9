import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { LocalFile } from '~/platform/Platform'
import { paintJpeg, readPicture } from '~/platform/pictures'

interface Options {
  /** The picture shrinks until one of its sides comes down to this. */
  readonly minWidth: number
  readonly minHeight: number
  /** From 0 to 100. */
  readonly quality?: number
  /** Of the new file. */
  readonly name: string
}

/** A small upright copy of a picture, without what the camera wrote into it. None when it can't be made. */
export async function compressImageToJpeg(
  path: string,
  { minWidth, minHeight, quality = 85, name }: Options,
): Promise<LocalFile | null> {
  try {
    const file = await platform.files.read(path)
    if (!file) return null
    const picture = await readPicture(file)
    const shrink = Math.max(1, Math.min(picture.width / minWidth, picture.height / minHeight))
    const [width, height] = [picture.width / shrink, picture.height / shrink]
    const blob = await paintJpeg(width, height, quality / 100, (context) =>
      context.drawImage(picture, 0, 0, width, height),
    )
    picture.close()
    return platform.files.create(name, blob)
  } catch (error) {
    log.error('图片压缩失败: ', error)
    return null
  }
}
