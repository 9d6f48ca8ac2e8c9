import { invokeNativeBridge } from '~/core/nativeBridge'
import { isNotOhosPlatform } from '~/platform/current'
import { log } from '~/platform/log'

/** Takes away the launch picture in index.html, once there is something else to see. */
export function removeSplash(): void {
  document.getElementById('splash')?.remove()
}

/** Takes away the one that HarmonyOS shows above the whole web view. */
export function hideSplashScreen(): void {
  if (isNotOhosPlatform()) return
  // Nobody waits: the phone may hear of it only when the page has loaded.
  invokeNativeBridge('splash', 'hide').catch((error) => log.error('通知鸿蒙撤下启动图失败: ', error))
}
