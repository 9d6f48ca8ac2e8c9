import { codeAt } from '~/navigation/pages'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { isAllowed } from '~/platform/Platform'
import { showToast } from '~/ui/feedback/toast'
import { requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'

/**
 * Whether the microphone and the call's page are ready, before the call costs anything. Tells the user what is missing.
 */
export async function isReadyToTalk(signal: AbortSignal): Promise<boolean> {
  const { microphone } = await requestPermissionsWithRationale(['microphone'], { signal })
  const missing = !isAllowed(microphone)
    ? '无法获取麦克风权限，请到设置中开启'
    : !(await canRecord())
      ? '麦克风不可用，请检查后重试'
      : !(await codeAt('/ai-audio-call')?.load()) && '网络连接失败，请检查网络'
  if (missing && !signal.aborted) showToast(missing)
  return !missing && !signal.aborted
}

/** Whether the microphone can record. A microphone that the user has allowed may still be missing or in use. */
async function canRecord(): Promise<boolean> {
  const recorder = platform.audio.createRecorder()
  try {
    await recorder.start()
    return true
  } catch (error) {
    log.error('启动录音失败: ', error)
    return false
  } finally {
    await recorder.cancel()
  }
}
