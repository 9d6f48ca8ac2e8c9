import type { ImContent } from '~/platform/im'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { replies } from '../chat/replies'

const suggestions = [
  ['今天过得怎么样？', '给我讲个故事吧', '我有点累'],
  ['你平时喜欢做什么？', '推荐一首歌给我', '陪我聊聊天'],
  ['帮我想想周末去哪', '说句鼓励我的话', '你猜我在想什么'],
] as const
const SPOKEN_SECONDS = 6

const randoms = perWorld(() => new SeededRandom(11))

/** A companion speaks first. */
export function openTalk(world: World, companion: Person, to: number): void {
  world.im.send({ from: companion.id, to, content: companion.signature })
  suggest(world, companion, to)
}

/** Companions always answer, now and then with their voice or with ideas what to say next. */
export function answerCompanion(world: World, companion: Person, to: number, heard: ImContent): void {
  const random = randoms(world)
  const answer = () => {
    const content = replies(world).to(heard, { from: companion, to })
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
