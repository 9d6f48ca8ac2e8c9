import { invokeNativeBridge } from '~/core/nativeBridge'
import { isNotOhosPlatform } from '~/platform/current'
import { log } from '~/platform/log'

/** Removes the launch picture of index.html, once there is something else to see. */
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

/**
 * A text by which the same button is found again. Numbers are left out: unread messages and distances have changed
 * meanwhile.
 */
const meaningOf = (button: Element) =>
  `${button.ariaLabel} ${button.textContent} ${button.closest('article')?.textContent}`.replace(/\d+\+?/g, '')

/** Removes the launch picture that HarmonyOS shows above the whole web view. */
export function hideSplashScreen(): void {
  if (isNotOhosPlatform()) return
  // The answer isn't awaited: the phone may take the call only when the page has loaded.
  invokeNativeBridge('splash', 'hide').catch((error) => log.error('通知鸿蒙撤下启动图失败: ', error))
}
