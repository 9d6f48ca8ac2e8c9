import type { Vibration } from '../Platform'

/** Vibrates where the browser can; computers and some phones' browsers cannot. */
export const browserVibration: Vibration = {
  vibrate: (ms) => void navigator.vibrate?.(ms),
  cancel: () => void navigator.vibrate?.(0),
}
