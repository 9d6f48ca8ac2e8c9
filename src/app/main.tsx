// This import comes first, so that the store opens while the browser reads the rest of the code.
import './start/setUpPlatform'
import { createRoot, hydrateRoot } from 'react-dom/client'
import { applyTheme } from '~/ui/theme'
import { App } from './App'
import { begin } from './start/begin'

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
if (isFirstStart) {
  hydrateRoot(root, <App />)
  root.onclick = null
  window.earlyTap?.click()
} else createRoot(root).render(<App />)
