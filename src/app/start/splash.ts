import { invokeNativeBridge } from '~/core/nativeBridge'
import { isNotOhosPlatform } from '~/platform/current'
import { log } from '~/platform/log'

/** Takes away the launch picture in index.html, once there is something else to see. */
export function removeSplash(): void {
  const splash = document.getElementById('splash')
  if (!splash?.querySelector('button')) {
    splash?.remove()
    return
  }
  // The launch picture shows the main page, whose list takes a frame to find its place.
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      const tapped = window.earlyTap?.closest('button')
      const { x, y, width, height } = tapped?.getBoundingClientRect() ?? new DOMRect()
      splash.remove()
      const button = document.elementFromPoint(x + width / 2, y + height / 2)?.closest('button')
      if (tapped && button && meaningOf(button) === meaningOf(tapped)) button.click()
    }),
  )
}

/** Tells the buttons of two people apart. Numbers don't count: unread messages and distances have changed meanwhile. */
const meaningOf = (button: Element) =>
  `${button.ariaLabel} ${button.textContent} ${button.closest('article')?.textContent}`.replace(/\d+\+?/g, '')

/** Takes away the one that HarmonyOS shows above the whole web view. */
export function hideSplashScreen(): void {
  if (isNotOhosPlatform()) return
  // Nobody waits: the phone may hear of it only when the page has loaded.
  invokeNativeBridge('splash', 'hide').catch((error) => log.error('通知鸿蒙撤下启动图失败: ', error))
}
