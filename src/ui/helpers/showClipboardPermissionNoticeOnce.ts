import { KeyValueStore } from '~/core/KeyValueStore'
import { nextChange } from '~/core/Notifier'
import { log } from '~/platform/log'
import { showToast, toastQueue } from '../feedback/toast'

const SHOWN = 'ShowClipboardPermission'
const notice =
  '剪切板权限使用说明\n用于识别用户来源，参与平台活动，我们需要访问你的剪切板，写入或读取其中的口令、分享码、链接，以实现跳转、分享、参与活动。'

let showing: Promise<void> | null = null

/**
 * Tells the user once what the clipboard is used for; await it before reading or writing the clipboard. False when the
 * page has closed before the notice was on the screen: the clipboard must not be used then.
 */
export async function showClipboardPermissionNoticeOnce(page?: AbortSignal): Promise<boolean> {
  if (page?.aborted) return false
  if (KeyValueStore.current.readBool(SHOWN)) return true
  showing ??= showNotice().finally(() => {
    showing = null
  })
  await showing
  return !page?.aborted
}

/** Shows the notice and resolves when it is on the screen, after all toasts that were waiting. */
async function showNotice(): Promise<void> {
  showToast(notice, 4000)
  while (toastQueue.state?.item.message !== notice) await nextChange([toastQueue])
  // Nobody waits for the disk: after that WebKit would no longer open the clipboard.
  KeyValueStore.current.write(SHOWN, true).catch((error) => log.error('保存剪切板说明状态失败: ', error))
}
