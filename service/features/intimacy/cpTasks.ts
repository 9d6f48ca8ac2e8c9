import { SingleCpTask } from '~/social/cp/CpGuideInfo'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import { perWorld, type World } from '../../world'
import { growCloser } from './closeness'
import { SPACE_LEVEL } from './privileges'

const MESSAGES = 3
const AWARD = 20
/** How long the app shows a task that is done, in seconds. */
const SHOWN_FOR = 120

export const areCp = (level: number) => level >= SPACE_LEVEL

/** The task of two close friends: to send each other a few messages, once while the service runs. */
class CpTasks {
  readonly #counts = new Map<string, number>()

  constructor(private readonly world: World) {}

  /** The task that a chat shows; null once the task is done, and for people who are not close yet. */
  of(me: Person, friend: Person): SingleCpTask | null {
    if (!areCp(relations(this.world).between(me.id, friend.id).level)) return null
    const task = this.today(me, friend)
    return task.taskStatus === 'Finish' ? null : task
  }

  /** The two people's task, whether it is done or not. */
  today(me: Person, friend: Person): SingleCpTask {
    const nowCount = this.#counts.get(pairOf(me, friend)) ?? 0
    return SingleCpTask.make({
      taskCode: 'Chat',
      taskName: '说说今天的事',
      taskDesc: `给对方发${MESSAGES}条消息，让彼此更靠近`,
      nowCount,
      totalCount: MESSAGES,
      awardSweetValue: AWARD,
      taskStatus: nowCount >= MESSAGES ? 'Finish' : 'Wait',
      ttl: SHOWN_FOR,
    })
  }

  count(me: Person, friend: Person): void {
    if (!this.of(me, friend)) return
    const nowCount = (this.#counts.get(pairOf(me, friend)) ?? 0) + 1
    this.#counts.set(pairOf(me, friend), nowCount)
    const change = { taskCode: 'Chat', nowCount, totalCount: MESSAGES, userIds: [me.id, friend.id] }
    for (const { id } of [me, friend]) this.world.im.push(id, 'CpTaskChange', change)
    if (nowCount === MESSAGES) growCloser(this.world, me, friend, AWARD)
  }
}

const pairOf = (one: Person, other: Person) => [one.id, other.id].sort((a, b) => a - b).join(' ')

export const cpTasks = perWorld((world) => new CpTasks(world))
