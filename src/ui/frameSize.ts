import { Value } from '~/core/Notifier'

/** The size of the app's own screen. On a wide window this is a frame of a phone's size. */
export const frameSize = new Value({ width: 390, height: 844 })
