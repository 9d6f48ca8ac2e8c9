import type { Vibration } from '../Platform'

/** Computers and some phones' browsers cannot: they stay still. */
export const browserVibration: Vibration = {
  vibrate: (ms) => void navigator.vibrate?.(ms),
  cancel: () => void navigator.vibrate?.(0),
}
