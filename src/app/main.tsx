// This import comes first, so that the store opens while the browser reads the rest of the code.
import './start/setUpPlatform'
import { applyTheme } from '~/ui/theme'
import { begin } from './start/begin'
import { mountApp } from './start/mountApp'

declare global {
  interface Window {
    /** The button that the user has tapped before its code had come; `launch/launch.ts` keeps it. */
    earlyTap?: HTMLElement
  }
}

const root = document.getElementById('root') as HTMLElement
/** Whether this is the very first start, for which the page already holds the question for the consent. */
const isFirstStart = root.hasChildNodes()

applyTheme()
void begin(isFirstStart)
mountApp(root)
if (isFirstStart) {
  root.onclick = null
  localStorage.setItem('app.started', 'true')
  window.earlyTap?.click()
}
