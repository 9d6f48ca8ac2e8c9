import { log } from '../log'
import type {
  Clipboard,
  NativeChannels,
  Notifications,
  PermissionKind,
  PermissionStatus,
  Permissions,
} from '../Platform'

/**
 * The permissions of the phone app. The phone is asked, since a web view doesn't know what the user has granted to the
 * app around it.
 */
export function phonePermissions(channels: NativeChannels): Permissions {
  const ask = (method: string, args?: object) => channels.invoke('native_permission', method, args)
  return {
    status: async (kind) => (await ask('status', { kind })) as PermissionStatus,
    request: async (...kinds) =>
      (await ask('request', { kinds })) as Partial<Record<PermissionKind, PermissionStatus>>,
    openAppSettings: async () => (await ask('openAppSettings')) === true,
  }
}

/** The notifications of the phone app, since a web view shows none of its own. */
export function phoneNotifications(channels: NativeChannels, browser: Notifications): Notifications {
  const tell = (method: string, args: object) => channels.invoke('native_notification', method, args)
  return {
    show: async (notification) => void (await tell('show', notification)),
    cancel: (id) =>
      void tell('cancel', { id }).catch((error) =>
        log.error('A notification could not be taken back', error),
      ),
    onTap(listener) {
      const stops = [
        browser.onTap(listener),
        channels.events('native_notification_events', (payload) => listener(String(payload ?? ''))),
      ]
      return () => {
        for (const stop of stops) stop()
      }
    },
  }
}

/** Android's web view lets a page write to the clipboard, but not read it. */
export function phoneClipboard(channels: NativeChannels, browser: Clipboard): Clipboard {
  return {
    write: browser.write,
    read: () =>
      channels.invoke('native_app', 'readClipboard').then(
        (text) => (typeof text === 'string' ? text : ''),
        () => browser.read(),
      ),
  }
}
