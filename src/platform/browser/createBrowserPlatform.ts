import { version } from '../../../package.json'
import { log } from '../log'
import type { Audio, Platform } from '../Platform'
import type { ChannelName } from '../phone/channelNames'
import { findPhonePorts } from '../phone/findPhonePorts'
import { PhoneChannels } from '../phone/PhoneChannels'
import { phoneClipboard, phoneNotifications, phonePermissions } from '../phone/phoneServices'
import { BrowserPlayer } from './audio/BrowserPlayer'
import { BrowserRecorder, loadRecording } from './audio/BrowserRecorder'
import { SoundElements } from './audio/SoundElements'
import { BrowserLifecycle } from './BrowserLifecycle'
import { BrowserNotifications } from './BrowserNotifications'
import { BrowserPermissions } from './BrowserPermissions'
import { BrowserWakeLock } from './BrowserWakeLock'
import { BrowserBoxes } from './boxes/BrowserBoxes'
import { browserClipboard } from './browserClipboard'
import { readBrowserSettings } from './browserSettings'
import { browserTurns } from './browserTurns'
import { browserVibration } from './browserVibration'
import { BrowserChannels } from './channels/BrowserChannels'
import { channelTable } from './channels/channelTable'
import { loadAllChannels } from './channels/loadChannel'
import { BrowserFiles } from './files/BrowserFiles'
import { isPhone } from './isPhone'
import type { OpenApp } from './openApp'
import { openWithTap } from './openOutside'
import { readDeviceInfo } from './readDeviceInfo'
import type { ServiceAddresses } from './ServiceAddresses'
import { BrowserVideoPlayer } from './video/BrowserVideoPlayer'

/**
 * Makes the platform for browsers and for the web view of a phone app. Everything is done with the browser's own
 * facilities, unless there is a phone app that can do it better. This returns at once: slow work begins with the first
 * call that needs it.
 */
export function createBrowserPlatform(addresses: ServiceAddresses): Platform {
  const settings = readBrowserSettings()
  const boxes = new BrowserBoxes(settings.profile)
  const lifecycle = new BrowserLifecycle()
  const files = new BrowserFiles(lifecycle, settings.profile)
  const sounds = new SoundElements()
  addEventListener('pointerup', sounds.load, { capture: true })
  const audio: Audio = {
    createPlayer: () => new BrowserPlayer(files, sounds),
    createRecorder: (format, options) => new BrowserRecorder(files, format, options),
    async showPlaying(...playing) {
      const { showPlaying } = await import('./audio/showPlaying')
      showPlaying(...playing)
    },
  }
  const permissions = new BrowserPermissions(lifecycle)
  const notifications = new BrowserNotifications()
  const host = {
    boxes,
    device: readDeviceInfo,
    appVersion: version,
    files,
    audio,
    permissions,
    notifications,
    addresses,
    openApp: (async (...call) =>
      (await import('./openApp')).openApps(lifecycle, addresses.web)(...call)) satisfies OpenApp,
  }
  const browserChannels = new BrowserChannels(channelTable, host)
  const phone = findPhonePorts(settings.inPhoneApp)
  const channels = phone ? new PhoneChannels(browserChannels).connect(phone) : browserChannels
  const ask = (channel: ChannelName, method: string, args?: object) =>
    void channels.invoke(channel, method, args).catch((error) => log.error(`${method} has failed`, error))
  const weChat = settings.platform === 'ohos' ? 'native_wechat' : 'wechat_sdk'
  return {
    name: settings.platform,
    edition: settings.edition,
    boxes,
    channels,
    lifecycle,
    appVersion: version,
    device: readDeviceInfo,
    clipboard: phone ? phoneClipboard(channels, browserClipboard) : browserClipboard,
    permissions: phone ? phonePermissions(channels) : permissions,
    notifications: phone ? phoneNotifications(channels, notifications) : notifications,
    canNotify: phone !== null || 'Notification' in window,
    vibration: browserVibration,
    wakeLock: new BrowserWakeLock(),
    turns: browserTurns,
    files,
    audio,
    video: { createPlayer: (options) => new BrowserVideoPlayer(options) },
    async createImEngine() {
      if (!boxes.hasDatabase) await import('./im/memoryDatabase')
      const engine = import('./im/createBrowserImEngine')
      // The code to open files and other apps is fetched ahead: a browser opens them only right after a tap, which
      // cannot wait for code. Messages don't wait for it either.
      Promise.all([
        loadAllChannels(),
        loadRecording(),
        import('./openApp'),
        import('./files/pickFiles'),
      ]).catch(() => {})
      // The kept files are found first, since messages that wait to be sent show their pictures.
      const [{ createBrowserImEngine }] = await Promise.all([engine, files.restore()])
      return createBrowserImEngine(addresses.im, boxes.hasDatabase, (path) => files.delete(path))
    },
    asksForCamera: phone !== null || !isPhone(),
    canCall: 'RTCPeerConnection' in window,
    async createRtcEngine() {
      const { BrowserRtcEngine } = await import('./rtc/BrowserRtcEngine')
      return new BrowserRtcEngine(addresses.rtc, sounds.take())
    },
    openCamera: async (signal) => (await import('./rtc/openFrontCamera')).openFrontCamera(signal),
    restart: () => location.reload(),
    quit: () => ask('native_app', 'quit'),
    closeOverlay: () => lifecycle.closeTop(),
    leave: () => ask('native_app', 'leave'),
    openOutside(url) {
      if (phone) ask('native_app', 'open', { url })
      else if (url.startsWith('weixin:')) ask(weChat, 'open', { url })
      else openWithTap(url, lifecycle)
      return true
    },
  }
}
