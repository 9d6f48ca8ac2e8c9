import { createRoot, hydrateRoot } from 'react-dom/client'
import { App } from '../App'
import { replaceFailedApp } from './replaceFailedApp'

/** Draws the app into the page, which on the very first start already holds the first view. */
export function mountApp(root: HTMLElement): void {
  const options = { onUncaughtError: replaceFailedApp }
  if (root.hasChildNodes()) hydrateRoot(root, <App />, options)
  else createRoot(root, options).render(<App />)
}
