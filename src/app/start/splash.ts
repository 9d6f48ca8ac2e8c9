import { invokeNativeBridge } from '~/core/nativeBridge'
import { isNotOhosPlatform } from '~/platform/current'
import { log } from '~/platform/log'

/** Takes away the launch picture. Calling it again does nothing. */
export async function hideSplashScreen(): Promise<void> {
  if (typeof document !== 'undefined') document.getElementById('splash')?.remove()
  if (isNotOhosPlatform()) return
  try {
    await invokeNativeBridge('splash', 'hide')
  } catch (error) {
    log.error('通知鸿蒙撤下启动图失败: ', error)
  }
}
