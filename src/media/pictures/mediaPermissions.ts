import { platform } from '~/platform/current'
import type { PermissionKind } from '~/platform/Platform'
import { showToast } from '~/ui/feedback/toast'
import { allPermissionsGranted, requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'

/** Since Android 13 pictures and videos have permissions of their own. */
const FIRST_WITH_MEDIA_PERMISSIONS = 13

/** What has to be granted before the user's albums can be read. */
export async function mediaPermissions(kind: 'image' | 'video'): Promise<PermissionKind[]> {
  const version = Number.parseInt((await platform.device()).osVersion)
  if (!(version >= FIRST_WITH_MEDIA_PERMISSIONS)) return ['storage']
  return [kind === 'video' ? 'videos' : 'photos']
}

/** False when the user refuses; the text then says what is missing. */
export async function ensurePhotoPermission(
  kinds: readonly PermissionKind[],
  refusal: string,
  signal?: AbortSignal,
): Promise<boolean> {
  const granted = allPermissionsGranted(await requestPermissionsWithRationale(kinds, { signal }))
  if (!granted && !signal?.aborted) showToast(refusal)
  return granted
}
