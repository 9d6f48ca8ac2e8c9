import { platform } from '~/platform/current'
import { isAllowed } from '~/platform/Platform'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { canNotify } from '~/ui/permissions/canNotify'
import { openAppSettings } from '~/ui/permissions/openAppSettings'
import { requestNotificationPermission } from '~/ui/permissions/requestNotificationPermission'

/** Whether the phone shows the app's reminders. If it doesn't, asks the user to allow them. */
export async function mayRemind(): Promise<boolean> {
  if (isAllowed(await platform.permissions.status('notification'))) return true
  if (!canNotify()) return false
  const agreed = await showConfirmDialog('当前应用需要获得该权限，才能为你提供提醒服务。', {
    title: '开启推送通知',
    confirmText: '去开启',
    dismissible: false,
  })
  if (agreed && !(await requestNotificationPermission())) await openAppSettings()
  return false
}
