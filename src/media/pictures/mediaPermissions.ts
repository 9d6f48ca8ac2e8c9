import { platform } from '~/platform/current'
import type { PermissionKind } from '~/platform/Platform'
import { showToast } from '~/ui/feedback/toast'
import { allPermissionsGranted, requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'

/** The first Android version with separate permissions for pictures and videos. */
const FIRST_WITH_MEDIA_PERMISSIONS = 13

/** Gives the permissions that are needed to read the user's albums. */
export async function mediaPermissions(kind: 'image' | 'video'): Promise<PermissionKind[]> {
  const version = Number.parseInt((await platform.device()).osVersion)
  if (!(version >= FIRST_WITH_MEDIA_PERMISSIONS)) return ['storage']
  return [kind === 'video' ? 'videos' : 'photos']
}

/** Asks for permissions. Gives false when the user refuses, and shows `refusal` to them. */
export async function ensurePhotoPermission(
  kinds: readonly PermissionKind[],
  refusal: string,
  signal?: AbortSignal,
): Promise<boolean> {
  const granted = allPermissionsGranted(await requestPermissionsWithRationale(kinds, { signal }))
  if (!granted && !signal?.aborted) showToast(refusal)
  return granted
}
