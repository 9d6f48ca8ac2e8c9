import type { ImEngine } from '../../im'
import { readBrowserSettings } from '../browserSettings'
import { webStorage } from '../webStorage'
import { BrowserImEngine } from './BrowserImEngine'

/**
 * Makes the messaging engine of a browser: a store in IndexedDB and a WebSocket to the service. Several tabs may be
 * open with one login; a login elsewhere ends them all.
 */
export function createBrowserImEngine(
  address: string,
  isLasting: boolean,
  deleteFile: (path: string) => Promise<void>,
): ImEngine {
  const { profile } = readBrowserSettings()
  const engine = new BrowserImEngine({
    address,
    storeName: (userId) => `im.${profile}.${userId}`,
    isLasting,
    deleteFile,
    memory: webStorage('localStorage'),
  })
  addEventListener('online', () => engine.wake(true))
  addEventListener('offline', () => engine.wake(false))
  document.addEventListener('visibilitychange', () => engine.wake(document.visibilityState === 'visible'))
  return engine
}
