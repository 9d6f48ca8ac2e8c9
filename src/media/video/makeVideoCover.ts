import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { firstPictureOf } from '~/platform/pictures'

/** A picture that stands for a film until it plays: how it begins. None when the film cannot be read. */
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
