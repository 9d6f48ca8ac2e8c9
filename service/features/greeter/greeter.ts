import { SystemChatUpInfo } from '~/im/events/noticeEvents'
import { feature } from '../../feature'
import { chatUserOf } from '../../people/chatUser'
import type { Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { SeededRandom } from '../../people/random'
import { relations } from '../../people/relations'
import { perWorld, type World } from '../../world'
import { greetingTexts } from '../quickReplies/greetings'

const LOOK_MS = 20_000
const BETWEEN_MS = 180_000

const greeted = perWorld(() => ({ pairs: new Set<string>(), last: new Map<number, number>() }))
const random = new SeededRandom(19)

/** Greets a stranger now and then in the name of each connected user who has "自动搭讪" on. */
function greetForUsers(world: World): void {
  const { pairs, last } = greeted(world)
  for (const user of world.people.values()) {
    const isWanted = user.phone !== null && user.wishes.redPacketMsg && world.im.isConnected(user.id)
    if (!isWanted || world.now() - (last.get(user.id) ?? 0) < BETWEEN_MS) continue
    const strangers = world
      .residents()
      .filter(
        (other) =>
          other.sex !== user.sex &&
          world.isOnline(other) &&
          relations(world).between(user.id, other.id).value === 0 &&
          !blocks(world).has(user.id, other.id) &&
          !pairs.has(`${user.id} ${other.id}`),
      )
    if (strangers.length === 0) continue
    const stranger = random.pick(strangers)
    pairs.add(`${user.id} ${stranger.id}`)
    last.set(user.id, world.now())
    greet(world, user, stranger)
  }
}

function greet(world: World, user: Person, stranger: Person): void {
  const [own] = greetingTexts(world).of(user.id)
  const info = SystemChatUpInfo.make({
    userId: user.id,
    content: own?.content || '你好呀，很高兴认识你',
    user: chatUserOf(world, user, stranger),
    friendUser: chatUserOf(world, stranger, user),
  })
  world.im.push(user.id, 'SystemChatUp', SystemChatUpInfo.write(info))
}

export const greeter = feature({
  start: (world) => {
    const timer = setInterval(greetForUsers, LOOK_MS, world)
    return () => clearInterval(timer)
  },
})
