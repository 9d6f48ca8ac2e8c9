import { type JsonMap, parseInt } from '~/core/json'
import { serverEventKinds } from '~/im/events/serverEventKinds'
import { messageTypes } from '~/im/messageTypes/messageTypes'
import { feature } from '../../feature'
import { orderedPerson } from '../../orderedPerson'
import { acquaintancesOf } from '../../people/relations'
import type { World } from '../../world'
import { raiseAnyEvent } from './anyEvent'
import { sendAnyMessage } from './anyMessage'
import { mapOf, type Pair } from './samples'

/** Orders for what happens by itself in a real service: any event, any message, coins. */
export const tester = feature({
  orders: {
    event: ({ event, context, ...ends }, world) => {
      for (const pair of pairsOf(ends, world)) raiseAnyEvent(world, pair, String(event), mapOf(context))
    },

    message: ({ message, content = {}, ...ends }, world) => {
      const type = String(message)
      for (const pair of pairsOf(ends, world)) sendAnyMessage(world, pair, type, content)
    },

    coins: ({ coins, ...ends }, world) => {
      for (const { to } of pairsOf(ends, world))
        world.ledger.add(to.id, '系统赠送', { coins: parseInt(coins) })
    },
  },

  help: (url) => `Whatever a real service would do by itself
  "to" is a phone number, an id or a nickname; without it all get it who have the app open. What an order leaves
  out is made up.
  curl -d '{"message":"Gift","from":"10001","to":"13800000001","content":{"giftName":"玫瑰"}}' ${url}control
      any message of anybody:
${namesText(Object.keys(messageTypes))}
  curl -d '{"event":"CommonToastMsg","context":{"content":"你好"}}' ${url}control
      any event of the service:
${namesText(serverEventKinds)}
  curl -d '{"coins":500,"to":"13800000002"}' ${url}control
      coins; a number below zero takes them`,
})

/** Puts many names into lines that fit a terminal. */
function namesText(names: readonly string[]): string {
  const lines = ['']
  for (const name of names) {
    if (`${lines.at(-1)}${name}, `.length > 94) lines.push('')
    lines[lines.length - 1] += `${name}, `
  }
  return lines
    .map((line) => `      ${line.trimEnd()}`)
    .join('\n')
    .replace(/,$/, '')
}

/** From whom to whom: without "to" to all who have the app open, without "from" from somebody they know. */
function pairsOf({ from, to }: JsonMap, world: World): Pair[] {
  const receivers =
    to === undefined
      ? [...world.people.values()].filter(({ id }) => world.im.isConnected(id))
      : [orderedPerson(world, to)]
  return receivers.map((receiver) => ({
    from:
      from === undefined ? (acquaintancesOf(world, receiver, 1)[0] ?? receiver) : orderedPerson(world, from),
    to: receiver,
  }))
}
