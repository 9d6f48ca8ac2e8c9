import { inCallProvider } from '~/core/appState'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError, NOT_IMPLEMENTED } from '~/platform/Platform'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { ensurePhotoPermission, mediaPermissions } from './mediaPermissions'

/**
 * Lets the user choose pictures or take one. Gives their local paths in the chosen order; none when the user
 * chooses nothing, refuses a permission or has closed the page, and when anything fails.
 */
export async function pickImages(max: number, signal?: AbortSignal): Promise<string[]> {
  if (isOhos()) return pickPhotosNative(max, { needCompress: true, type: 'image' })
  try {
    if (!(await ensurePhotoPermission(await mediaPermissions('image'), '请先开启相册权限', signal))) return []
    const paths = await chooseSource(max, signal)
    return signal?.aborted ? [] : [...new Set(paths)]
  } catch (error) {
    log.error('选择图片失败: ', error)
    return []
  }
}

export async function pickOneImage(signal?: AbortSignal): Promise<string | null> {
  const [path] = await pickImages(1, signal)
  return path ?? null
}

/** The camera stands beside the albums, except during a call, which needs it itself. */
async function chooseSource(max: number, signal?: AbortSignal): Promise<string[]> {
  const fromAlbums = async () => {
    const files = await platform.files.pick({ kind: 'image', max })
    return files.map((file) => file.path)
  }
  if (inCallProvider.state) return fromAlbums()
  let chosen: string[] = []
  const choose = (pick: () => Promise<string[]>) => async () => {
    chosen = await pick()
  }
  await showActionSheet(
    [
      { text: '拍照', action: choose(() => takePhotoWithCamera(signal)) },
      { text: '从相册选择', action: choose(fromAlbums) },
    ],
    { showCancel: true, signal },
  )
  return chosen
}

async function takePhotoWithCamera(signal?: AbortSignal): Promise<string[]> {
  if (!(await ensurePhotoPermission(['camera'], '请先开启相机权限', signal))) return []
  const photo = await platform.files.takePhoto('rear')
  return photo ? [photo.path] : []
}

interface NativePick {
  readonly type: 'image' | 'video'
  readonly needCompress: boolean
}

/** HarmonyOS brings a picker of its own that needs no permission. */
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
