import type { ImContent } from '~/platform/im'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { companionStore } from './CompanionStore'

const suggestions = [
  ['今天过得怎么样？', '给我讲个故事吧', '我有点累'],
  ['你平时喜欢做什么？', '推荐一首歌给我', '给我讲个笑话'],
  ['你的梦想是什么？', '说句鼓励我的话', '还记得我叫什么吗？'],
] as const
const SPOKEN_SECONDS = 6

const randoms = perWorld(() => new SeededRandom(11))

/** Lets a companion speak first, with the words that its maker has given it. */
export function openTalk(world: World, companion: Person, to: number): void {
  const { prologue = '' } = companionStore(world).find(companion.id)?.character ?? {}
  world.im.send({ from: companion.id, to, content: prologue || companion.signature })
  suggest(world, companion, to)
}

/** What a companion answers to a message, or to what it has heard in a call; "" when the companion is deleted. */
export const companionAnswer = (world: World, companion: Person, to: number, heard: ImContent): string =>
  companionStore(world).mindOf(companion.id, to)?.answer(heard) ?? ''

/** Lets a companion answer a message, now and then with its voice or with ideas what the user could say next. */
export function answerCompanion(world: World, companion: Person, to: number, heard: ImContent): void {
  const random = randoms(world)
  companionStore(world).countTalk(companion.id)
  const answer = () => {
    const content = companionAnswer(world, companion, to, heard)
    // The companion's maker has deleted it meanwhile.
    if (!content) return
    const extra = random.chance(0.2)
      ? JSON.stringify({ userId: companion.id, extraAttribute: { ttaDuration: SPOKEN_SECONDS } })
      : undefined
    world.im.send({ from: companion.id, to, content, extra })
    if (random.chance(0.3)) suggest(world, companion, to)
  }
  setTimeout(answer, random.between(800, 2500)).unref()
}

function suggest(world: World, companion: Person, to: number): void {
  const [tips1, tips2, tips3] = randoms(world).pick(suggestions)
  const context = { title: '可以这样聊', tips1, tips2, tips3 }
  world.im.sendCustom({ from: companion.id, to, type: 'AIChatTips', context })
}
