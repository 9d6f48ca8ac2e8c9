import { splitTags } from '~/ai/models/AiHallRobot'
import { cutText } from '~/core/characters'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import type { CharacterForm } from './CompanionStore'
import { mannerOf, type Sayings } from './manners'

/** How many characters the form takes. */
const LONGEST = 50

const randoms = perWorld(() => new SeededRandom(51))

/** Writes a story for a companion whose maker hasn't written one: another text each time. */
export function writeStory(world: World, form: CharacterForm): string {
  const { robotAreYou, robotFamily, robotDream, profession } = form
  const she = form.sex === 'Female' ? '她' : '他'
  const [trait = '温柔'] = splitTags(form.character)
  const [hobby = '听你说话'] = splitTags(form.hobby)
  const work = profession ? `是个${trait}的${profession}` : `性格${trait}`
  const stories = [
    `${she}${work}，喜欢${hobby}。自从成了你的${robotAreYou}，每天都等你的消息。`,
    `${robotFamily ? `${robotFamily}。` : ''}${she}话不一定多，却记得你说过的每件小事。`,
    `${she}${work}，${robotDream ? `一直想${robotDream}` : `闲下来就${hobby}`}，最想和你一起。`,
    `那年雨天你们共撑一把伞，从此${she}成了你的${robotAreYou}，也学会了${hobby}。`,
  ]
  return cutText(randoms(world).pick(stories), LONGEST)
}

const openings: Sayings = {
  gentle: '你来啦。今天累不累？先坐下，慢慢讲给我听。',
  playful: '终于上线了？我差点去报失踪人口。',
  cool: '来了。坐。',
  lively: '你来啦你来啦！我等你好久了，快说今天有什么好玩的！',
  poetic: '风把你的脚步声送来了，我刚好在想你。',
}

export function writePrologue(world: World, form: CharacterForm): string {
  const { nickName, robotAreYou, profession } = form
  const opening = openings[mannerOf(form)]
  const introduction = `我是${nickName || '新来的'}，你的${robotAreYou}。`
  const atWork = profession ? `${profession}也有下班的时候，` : ''
  return cutText(
    randoms(world).pick([opening, introduction + opening, `${atWork}现在的时间，都是你的。`]),
    LONGEST,
  )
}
