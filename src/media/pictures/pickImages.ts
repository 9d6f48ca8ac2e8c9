import { inCallProvider } from '~/core/appState'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError, NOT_IMPLEMENTED } from '~/platform/Platform'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { tellFailure } from '~/ui/feedback/errors'
import { ensurePhotoPermission, mediaPermissions } from './mediaPermissions'

/**
 * Lets the user choose pictures or take one. Gives their local paths in the chosen order. The list is empty when the
 * user chooses nothing or refuses a permission, when the page has closed, and after a failure, of which the user reads.
 */
export async function pickImages(max: number, signal?: AbortSignal): Promise<string[]> {
  if (isOhos()) return pickPhotosNative(max, { needCompress: true, type: 'image' })
  try {
    if (!(await ensurePhotoPermission(await mediaPermissions('image'), '请先开启相册权限', signal))) return []
    const paths = await chooseSource('image', max, signal)
    return signal?.aborted ? [] : [...new Set(paths)]
  } catch (error) {
    tellFailure(error)
    return []
  }
}

export async function pickOneImage(signal?: AbortSignal): Promise<string | null> {
  const [path] = await pickImages(1, signal)
  return path ?? null
}

/**
 * Lets the user choose or record a film. Resolves with null when nothing is chosen, a permission is refused, the page
 * has closed or anything fails.
 */
export async function pickVideoFromAlbum(signal?: AbortSignal): Promise<string | null> {
  if (isOhos()) {
    const [path] = await pickPhotosNative(1, { needCompress: false, type: 'video' })
    return path ?? null
  }
  try {
    if (!(await ensurePhotoPermission(await mediaPermissions('video'), '请先开启相册权限', signal)))
      return null
    const [path] = await chooseSource('video', 1, signal)
    return signal?.aborted ? null : (path ?? null)
  } catch (error) {
    tellFailure(error)
    return null
  }
}

/** Lets the user choose between camera and albums. During a call, which needs the camera, opens the albums at once. */
async function chooseSource(kind: 'image' | 'video', max: number, signal?: AbortSignal): Promise<string[]> {
  const fromAlbums = async () => {
    const files = await platform.files.pick({ kind, max })
    return files.map((file) => file.path)
  }
  if (inCallProvider.state) return fromAlbums()
  let chosen: string[] = []
  const choose = (pick: () => Promise<string[]>) => async () => {
    chosen = await pick()
  }
  await showActionSheet(
    [
      { text: kind === 'image' ? '拍照' : '录像', action: choose(() => takeWithCamera(kind, signal)) },
      { text: '从相册选择', action: choose(fromAlbums) },
    ],
    { showCancel: true, signal },
  )
  return chosen
}

async function takeWithCamera(kind: 'image' | 'video', signal?: AbortSignal): Promise<string[]> {
  const mayTake =
    !platform.asksForCamera || (await ensurePhotoPermission(['camera'], '请先开启相机权限', signal))
  if (!mayTake) return []
  const { files } = platform
  const taken = await (kind === 'image' ? files.takePhoto('rear', signal) : files.recordVideo('rear', signal))
  return taken ? [taken.path] : []
}

interface NativePick {
  readonly type: 'image' | 'video'
  readonly needCompress: boolean
}

/** Opens HarmonyOS's own picker, which needs no permission. */
export async function pickPhotosNative(max: number, options: NativePick): Promise<string[]> {
  if (!isOhos()) return []
  try {
    const picked = await platform.channels.invoke('native_photo_picker', 'pickPhotos', {
      ...options,
      maxCount: Math.max(max, 1),
    })
    return Array.isArray(picked) ? picked.filter((path) => typeof path === 'string' && path !== '') : []
  } catch (error) {
    const missing = error instanceof ChannelError && error.code === NOT_IMPLEMENTED
    log.error(missing ? 'PhotoPickerPlugin 未注册: ' : 'pickPhotos 异常: ', error)
    return []
  }
}
