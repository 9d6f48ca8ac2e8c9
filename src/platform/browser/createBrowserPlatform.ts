import { version } from '../../../package.json'
import type { Platform } from '../Platform'
import { BrowserPlayer } from './audio/BrowserPlayer'
import { BrowserRecorder } from './audio/BrowserRecorder'
import { BrowserLifecycle } from './BrowserLifecycle'
import { BrowserNotifications } from './BrowserNotifications'
import { BrowserPermissions } from './BrowserPermissions'
import { BrowserWakeLock } from './BrowserWakeLock'
import { BrowserBoxes } from './boxes/BrowserBoxes'
import { browserClipboard } from './browserClipboard'
import { readBrowserSettings } from './browserSettings'
import { browserVibration } from './browserVibration'
import { BrowserChannels } from './channels/BrowserChannels'
import { channelTable } from './channels/channelTable'
import { BrowserFiles } from './files/BrowserFiles'
import { readDeviceInfo } from './readDeviceInfo'

/**
 * The host for browsers: everything a phone gives, done with the browser's own facilities. It is there at once:
 * whatever takes time begins with the first call that needs it.
 */
export function createBrowserPlatform(): Platform {
  const settings = readBrowserSettings()
  const boxes = new BrowserBoxes(settings.profile)
  const lifecycle = new BrowserLifecycle()
  const permissions = new BrowserPermissions(lifecycle)
  const files = new BrowserFiles(lifecycle, settings.profile)
  const audio = {
    createPlayer: () => new BrowserPlayer(files),
    createRecorder: (format: 'm4a' | 'wav' = 'm4a') => new BrowserRecorder(files, format),
  }
  const channels = new BrowserChannels(channelTable, {
    boxes,
    device: readDeviceInfo,
    appVersion: version,
    files,
    audio,
    lifecycle,
    permissions,
  })
  if (settings.platform === 'ohos') reportLifecycle(lifecycle, channels)
  return {
    name: settings.platform,
    edition: settings.edition,
    boxes,
    channels,
    lifecycle,
    appVersion: version,
    device: readDeviceInfo,
    clipboard: browserClipboard,
    permissions,
    notifications: new BrowserNotifications(),
    vibration: browserVibration,
    wakeLock: new BrowserWakeLock(),
    files,
    audio,
    async createImEngine() {
      // Messages that wait to be sent show their pictures.
      const [{ createBrowserImEngine }] = await Promise.all([
        import('./im/createBrowserImEngine'),
        files.restore(),
      ])
      return createBrowserImEngine()
    },
    quit: () => location.assign('/'),
  }
}

/** HarmonyOS tells the app by a channel too when it goes to the background and comes back. */
function reportLifecycle(lifecycle: BrowserLifecycle, channels: BrowserChannels): void {
  lifecycle.subscribe((state) => {
    if (state === 'resumed') channels.emit('native_app_lifecycle_events', 'foreground')
    else if (state === 'paused') channels.emit('native_app_lifecycle_events', 'background')
  })
}
