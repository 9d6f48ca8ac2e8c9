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

export async function readAlertSwitches(): Promise<AlertSwitches> {
  const box = await settingsBox()
  const read = (name: keyof AlertSwitches) => {
    const chosen = box.get(keys[name])
    return typeof chosen === 'boolean' ? chosen : usualAlerts[name]
  }
  return { vibrate: read('vibrate'), inside: read('inside'), outside: read('outside') }
}

export async function saveAlertSwitch(name: keyof AlertSwitches, on: boolean): Promise<void> {
  await (await settingsBox()).put(keys[name], on)
}
