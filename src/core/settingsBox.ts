import type { Box } from '~/platform/Platform'
import { openOrRecreate } from './KeyValueStore'

/** The box "settings": switches that the user sets on this device. */
export const settingsBox = (): Promise<Box> => openOrRecreate('settings')
