import { CpMoments } from '~/social/space/spaceModels'
import { timeText } from '../../dates'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { relations } from '../../people/relations'
import type { World } from '../../world'
import { type OngoingCall, ongoingCalls } from '../calls/OngoingCalls'
import { SPACE_LEVEL } from '../intimacy/privileges'
import { clocks } from './clocks'

const HOUR = 3_600_000

interface Moment {
  /** ms since the epoch */
  readonly time: number
  readonly textTpl: string
  readonly textParams?: Readonly<Record<string, string>>
}

/** When two close friends have got their space, in ms since the epoch. */
export const openingOf = (world: World, me: Person, friend: Person): number =>
  relations(world).between(me.id, friend.id).reached[SPACE_LEVEL] ?? world.now()

/** What has happened between two close friends since they have got their space, the latest first. */
export function momentsOf(world: World, me: Person, friend: Person): CpMoments[] {
  const opening = openingOf(world, me, friend)
  const moments: Moment[] = [
    { time: opening, textTpl: '你们的好友空间开通了' },
    ...before(world.startedAt, opening, me, friend),
    ...clocks(world)
      .bothClocked(me, friend)
      .map((time) => ({ time, textTpl: '你们完成了双方打卡，亲密度+100' })),
    ...ongoingCalls(world).talksBetween(me, friend).map(momentOfCall),
  ]
  return moments
    .filter(({ time }) => time >= opening)
    .sort((a, b) => a.time - b.time)
    .map(({ time, textTpl, textParams = {} }, index) =>
      CpMoments.make({ momentId: index + 1, createTime: timeText(time), textTpl, textParams }),
    )
    .reverse()
}

const told = [
  '${name}送出了一朵玫瑰，亲密度+10',
  '你们聊到了深夜，亲密度+6',
  '${name}给${other}的动态点了赞',
  '${name}更新了头像，第一个看到的人是${other}',
]

/** What two people did who were close before the service's start; nothing for all others. */
function before(start: number, opening: number, me: Person, friend: Person): Moment[] {
  const random = new SeededRandom(me.id + friend.id)
  // Both read of the same past, whoever looks.
  const pair = [me, friend].sort((a, b) => a.id - b.id)
  const nameOf = (person: Person) => (person === me ? '你' : person.nickname)
  const moments: Moment[] = []
  for (let time = start; ; ) {
    time -= random.between(20, 90) * HOUR
    if (time <= opening) return moments
    const who = random.pick(pair)
    const textParams = { name: nameOf(who), other: nameOf(who === me ? friend : me) }
    moments.push({ time, textTpl: random.pick(told), textParams })
  }
}

function momentOfCall({ acceptedAt, duration, isVideo }: OngoingCall): Moment {
  const length = duration < 60 ? `${duration}秒` : `${Math.round(duration / 60)}分钟`
  const textTpl = `你们进行了\${length}的${isVideo ? '视频' : '语音'}通话`
  return { time: (acceptedAt ?? 0) + duration * 1000, textTpl, textParams: { length } }
}
