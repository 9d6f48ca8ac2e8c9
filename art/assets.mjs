import { common } from './pictures/common.mjs'

/** Every file that the app loads, by the name that the code uses. */
export const assets = { ...common }
