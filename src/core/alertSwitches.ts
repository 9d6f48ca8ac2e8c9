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

/** Reads the switches from the disk, since the user may have changed them in another window. */
export async function readAlertSwitches(): Promise<AlertSwitches> {
  const box = await settingsBox()
  const read = async (name: keyof AlertSwitches) => {
    const chosen = await box.readAnew(keys[name])
    return typeof chosen === 'boolean' ? chosen : usualAlerts[name]
  }
  const [vibrate, inside, outside] = await Promise.all([read('vibrate'), read('inside'), read('outside')])
  return { vibrate, inside, outside }
}

export async function saveAlertSwitch(name: keyof AlertSwitches, on: boolean): Promise<void> {
  await (await settingsBox()).put(keys[name], on)
}
