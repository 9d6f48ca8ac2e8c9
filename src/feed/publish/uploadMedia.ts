import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { makeVideoCover } from '~/media/video/makeVideoCover'
import { platform } from '~/platform/current'
import { readPicture } from '~/platform/pictures'
import type { Film, PublishImageItem } from './PublishForm'
import type { PublishPostRequest } from './publishApi'

interface Uploaded {
  /** The storage keys in the order of the files. */
  readonly keys: readonly string[]
  /** The fields of the request that name the files. */
  readonly media: Partial<PublishPostRequest>
}
type Progress = (part: number) => void

export async function uploadImages(
  images: readonly PublishImageItem[],
  signal: AbortSignal,
  onProgress: Progress,
): Promise<Uploaded> {
  const paths = images.map(({ path }) => path)
  const keys = await new ObjectStorageUploader(signal).uploadFiles(paths, 'social/post', onProgress)
  const [only = '', ...others] = paths
  const picSize = others.length === 0 ? await readImageSize(only) : null
  return { keys, media: { pics: keys.join(','), ...(picSize && { picSize }) } }
}

/** Uploads a film and its cover. Makes a new cover if the old one was lost with a draft. */
export async function uploadFilm(
  { path, cover }: Film,
  signal: AbortSignal,
  onProgress: Progress,
): Promise<Uploaded> {
  const hasCover = cover !== '' && (await platform.files.read(cover)) !== null
  const picture = hasCover ? cover : await makeVideoCover(path)
  if (!picture) throw new NoCoverError()
  const keys = await new ObjectStorageUploader(signal).uploadFiles([picture, path], 'social/post', onProgress)
  const [videoCover, videoUrl] = keys
  return { keys, media: { videoUrl, videoCover } }
}

export class NoCoverError extends Error {
  override message = '生成视频封面失败，请重新选择'
}

/** Gives the size as "1080,1440"; null when the picture can't be read. */
async function readImageSize(path: string): Promise<string | null> {
  try {
    const file = await platform.files.read(path)
    if (!file) return null
    const picture = await readPicture(file)
    const size = `${picture.width},${picture.height}`
    picture.close()
    return size
  } catch {
    return null
  }
}
