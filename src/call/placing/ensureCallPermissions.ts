import { userScope } from '~/core/userScope'
import { isAllowed } from '~/platform/Platform'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { openAppSettings } from '~/ui/permissions/openAppSettings'
import { requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'

const names = { microphone: '麦克风', camera: '摄像头' }

/**
 * Asks the user for microphone and camera, as the call needs them. After a refusal the user reads where to change that.
 */
export async function ensureCallPermissions(isVideo: boolean, signal: AbortSignal): Promise<boolean> {
  const kinds = isVideo ? (['microphone', 'camera'] as const) : (['microphone'] as const)
  const answers = await requestPermissionsWithRationale(kinds, { signal })
  const denied = kinds.filter((kind) => !isAllowed(answers[kind]))
  if (denied.length > 0 && !signal.aborted) offerSettings(denied.map((kind) => names[kind]).join('/'))
  return denied.length === 0
}

function offerSettings(missing: string): void {
  void showConfirmDialog(`无法获取${missing}权限，请到设置中开启`, {
    title: '权限请求',
    confirmText: '去设置',
    onConfirm: openAppSettings,
    signal: userScope.signal,
  })
}
