import { invokeNativeBridge } from '~/core/nativeBridge'
import { isNotOhosPlatform } from '~/platform/current'
import { log } from '~/platform/log'

/** Takes away the launch picture. Calling it again does nothing. */
export function hideSplashScreen(): void {
  if (typeof document !== 'undefined') document.getElementById('splash')?.remove()
  if (isNotOhosPlatform()) return
  // Nobody waits: the phone may hear of it only when the page has loaded.
  invokeNativeBridge('splash', 'hide').catch((error) => log.error('通知鸿蒙撤下启动图失败: ', error))
}
