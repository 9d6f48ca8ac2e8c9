import { animations } from './animations/index.mjs'
import { common } from './pictures/common.mjs'
import { emoji } from './pictures/emoji.mjs'

/** Every file that the app loads, by the name that the code uses. */
export const assets = { ...common, ...emoji, ...animations }
