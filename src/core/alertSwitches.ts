import { platform } from '~/platform/current'
import { isAllowed } from '~/platform/Platform'
import { settingsBox } from './settingsBox'

/** How the user hears of new messages: by vibration, by sound in the app, by notifications outside it. */
export interface AlertSwitches {
  readonly vibrate: boolean
  readonly inside: boolean
  readonly outside: boolean
}

/** The switches of a device on which the user has not chosen yet. */
export const usualAlerts: AlertSwitches = { vibrate: true, inside: true, outside: false }

const keys: Readonly<Record<keyof AlertSwitches, string>> = {
  vibrate: 'msg_vibrate_enabled',
  inside: 'msg_inside_notify_enabled',
  outside: 'msg_outside_notify_enabled',
}

/** Stands for a switch that is on as soon as the phone lets the app notify, until the user turns it. */
const ONCE_ALLOWED = 'once allowed'

/** Reads the switches from the disk, since the user may have changed them in another window. */
export async function readAlertSwitches(): Promise<AlertSwitches> {
  const box = await settingsBox()
  const read = async (name: keyof AlertSwitches) => {
    const chosen = await box.readAnew(keys[name])
    if (chosen === ONCE_ALLOWED)
      return isAllowed(await platform.permissions.status('notification').catch(() => undefined))
    return typeof chosen === 'boolean' ? chosen : usualAlerts[name]
  }
  const [vibrate, inside, outside] = await Promise.all([read('vibrate'), read('inside'), read('outside')])
  return { vibrate, inside, outside }
}

export async function saveAlertSwitch(name: keyof AlertSwitches, on: boolean): Promise<void> {
  await (await settingsBox()).put(keys[name], on)
}

/**
 * Turns notifications outside the app on once the phone allows them, for a user who is asked for that now. Whoever has
 * turned them off by hand has them on again only if they have asked for them `anew`.
 */
export async function turnOnOutside({ anew = false } = {}): Promise<void> {
  const box = await settingsBox()
  if (anew || typeof (await box.readAnew(keys.outside)) !== 'boolean')
    await box.put(keys.outside, ONCE_ALLOWED)
}
