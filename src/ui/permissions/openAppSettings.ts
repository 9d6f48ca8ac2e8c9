import { invokeNativeBridge } from '~/core/nativeBridge'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'

/** Opens the app's page in the system's settings; false when it can't be opened. */
export async function openAppSettings(): Promise<boolean> {
  if (!isOhos()) return platform.permissions.openAppSettings()
  try {
    return (await invokeNativeBridge('app_settings', 'openSystemSettings')) === true
  } catch (error) {
    log.error('鸿蒙打开应用设置页失败 ', error)
    return false
  }
}
