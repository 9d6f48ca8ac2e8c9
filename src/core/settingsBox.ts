import type { Box } from '~/platform/Platform'
import { openOrRecreate } from './KeyValueStore'

/**
 * The box "settings", with the alerts for new messages and the beauty settings of this device. Other settings of the
 * device stand in the `KeyValueStore`, whose reads answer at once.
 */
export const settingsBox = (): Promise<Box> => openOrRecreate('settings')
