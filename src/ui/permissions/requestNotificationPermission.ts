import { turnOnOutside } from '~/core/alertSwitches'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { isAllowed } from '~/platform/Platform'

/**
 * Asks the user whether the app may notify; true when it may. Whoever refuses may still allow it in the system's settings:
 * then the app's own switch is on, too.
 */
export async function requestNotificationPermission(): Promise<boolean> {
  const isGranted = await ask()
  await turnOnOutside()
  return isGranted
}

async function ask(): Promise<boolean> {
  if (!isOhos()) return isAllowed((await platform.permissions.request('notification')).notification)
  try {
    return (await platform.channels.invoke('native_ohos_notification', 'requestEnableNotification')) === true
  } catch (error) {
    log.error('鸿蒙申请通知权限失败: ', error)
    return false
  }
}
