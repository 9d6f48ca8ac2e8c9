import { animations } from './animations/index.mjs'
import { account } from './pictures/account.mjs'
import { beauty } from './pictures/beauty.mjs'
import { call } from './pictures/call.mjs'
import { chat } from './pictures/chat.mjs'
import { common } from './pictures/common.mjs'
import { companions } from './pictures/companions.mjs'
import { emoji } from './pictures/emoji.mjs'
import { love } from './pictures/fate.mjs'
import { feed } from './pictures/feed.mjs'
import { listen } from './pictures/listen.mjs'
import { money } from './pictures/money.mjs'
import { people } from './pictures/people.mjs'
import { sounds } from './sounds/index.mjs'

/** Every file that the app loads, by the name that the code uses. */
export const assets = {
  ...common,
  ...account,
  ...people,
  ...chat,
  ...emoji,
  ...call,
  ...beauty,
  ...feed,
  ...listen,
  ...money,
  ...love,
  ...companions,
  ...animations,
  ...sounds,
}
