import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { firstPictureOf } from '~/platform/pictures'

/** Makes a cover from the first picture of a film. Null when the film can't be read. */
export async function makeVideoCover(path: string): Promise<string | null> {
  try {
    const film = await platform.files.read(path)
    if (!film) return null
    return platform.files.create(`cover_${Date.now()}.png`, await firstPictureOf(film)).path
  } catch (error) {
    log.error('生成视频封面失败: ', error)
    return null
  }
}
