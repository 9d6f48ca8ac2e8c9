import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { LocalFile } from '~/platform/Platform'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { openAppSettings } from '~/ui/permissions/openAppSettings'
import { allPermissionsGranted, requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'
import { mediaPermissions } from '../pictures/mediaPermissions'

/** Stores a picture on this device. `tag` becomes part of the file's name and tells its origin. */
export const writePosterFile = (png: Blob, tag: string): LocalFile =>
  platform.files.create(`${tag}_${Date.now()}.png`, png)

/** Saves a poster in the phone's gallery, and tells the user whether that worked. */
export async function savePosterToGallery(png: Blob, tag: string, page: AbortSignal): Promise<void> {
  if (!isOhos() && !(await ensureStoragePermission(page))) return
  const { path, name } = writePosterFile(png, tag)
  const isSaved = await platform.channels
    .invoke('native_image_saver', 'saveImage', { filePath: path, name: name.replace(/\.png$/, '') })
    .catch((error) => log.error('保存图片失败: ', error))
  if (!page.aborted) showToast(isSaved === true ? '保存成功' : '保存失败')
}

/** Asks for the permission to save pictures. A user who has refused it for good is led to the phone's settings. */
async function ensureStoragePermission(page: AbortSignal): Promise<boolean> {
  const answers = await requestPermissionsWithRationale(await mediaPermissions('image'), { signal: page })
  if (page.aborted) return false
  if (allPermissionsGranted(answers)) return true
  if (!Object.values(answers).includes('permanentlyDenied')) showToast('权限无法获取')
  else {
    await showConfirmDialog('存储权限被禁用，请到设置中授予应用图片保存权限', {
      title: '设置提醒',
      confirmText: '去设置',
      onConfirm: openAppSettings,
      signal: page,
    })
  }
  return false
}
