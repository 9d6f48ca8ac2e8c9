// Comes first: the store opens while the browser reads the rest of the code.
import './start/setUpPlatform'
import { createRoot, hydrateRoot } from 'react-dom/client'
import { applyTheme } from '~/ui/theme'
import { App } from './App'
import { begin } from './start/begin'

declare global {
  interface Window {
    /** What the user has tapped before the code for it had come: `launch/launch.ts` keeps it. */
    earlyTap?: HTMLElement
  }
}

const root = document.getElementById('root') as HTMLElement
/** On the very first start the question for the consent stands in the page already. */
const isFirstStart = root.hasChildNodes()

applyTheme()
void begin(isFirstStart)
if (isFirstStart) {
  hydrateRoot(root, <App />)
  root.onclick = null
  window.earlyTap?.click()
} else createRoot(root).render(<App />)
