import { invokeNativeBridge } from '~/core/nativeBridge'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { PermissionKind } from '~/platform/Platform'

/** Opens the app's page in the system's settings, where the user can allow what is `wanted`; false when it can't be opened. */
export async function openAppSettings(wanted?: PermissionKind): Promise<boolean> {
  if (!isOhos()) return platform.permissions.openAppSettings(wanted)
  try {
    return (await invokeNativeBridge('app_settings', 'openSystemSettings')) === true
  } catch (error) {
    log.error('鸿蒙打开应用设置页失败 ', error)
    return false
  }
}
