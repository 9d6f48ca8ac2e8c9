import { animations } from './animations/index.mjs'
import { account } from './pictures/account.mjs'
import { chat } from './pictures/chat.mjs'
import { common } from './pictures/common.mjs'
import { emoji } from './pictures/emoji.mjs'
import { people } from './pictures/people.mjs'
import { sounds } from './sounds/index.mjs'

/** Every file that the app loads, by the name that the code uses. */
export const assets = { ...common, ...account, ...people, ...chat, ...emoji, ...animations, ...sounds }
