import { Value } from '~/core/Notifier'

/** The size of the app's own screen, which on a wide window is a phone-sized frame. */
export const frameSize = new Value({ width: 390, height: 844 })
