import type { Vibration } from '../Platform'

export const browserVibration: Vibration = {
  available: typeof navigator !== 'undefined' && 'vibrate' in navigator,
  vibrate(ms) {
    if (this.available) navigator.vibrate(ms)
  },
  cancel() {
    if (this.available) navigator.vibrate(0)
  },
}
