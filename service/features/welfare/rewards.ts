import { dayOf } from '../../dates'
import type { Person } from '../../people/Person'
import { demoPeople } from '../../people/relations'
import { perWorld, type World } from '../../world'
import { dailyTasks, letterDays, type NewcomerTask, newcomerTasks, signInTask, type Task } from './tasks'

/** Which tasks each user has done. Each brings its reward once, the daily ones once a day. */
class Rewards {
  readonly #earned = new Set<string>()

  constructor(private readonly world: World) {
    // What was done before the service's start has brought its reward then.
    for (const person of demoPeople(world)) this.#settle(person)
    // The counter has to hear a message before its reward is due.
    letterDays(world)
    world.on('messageSent', ({ from }) => this.pay(from))
  }

  /** Whether the user has done a task, even if what they did is gone by now. */
  isDone(person: Person, task: Task): boolean {
    return this.#earned.has(this.#keyOf(person, task)) || task.count(person, this.world) >= task.total
  }

  /** Pays the user for the tasks that are done by now. Whatever may finish one asks for this. */
  pay(userId: number): void {
    const person = this.world.person(userId)
    if (!person || person.phone === null) return
    for (const { name, coins } of this.#settle(person)) {
      this.world.ledger.add(userId, `任务奖励：${name}`, { coins })
      this.world.im.push(userId, 'CommonToastMsg', { content: `${name}，获得${coins}金币` })
    }
  }

  /** Notes which tasks are done, and gives the new ones. */
  #settle(person: Person): Task[] {
    const done = [...newcomerTasks, ...dailyTasks].filter(
      (task) => !this.#earned.has(this.#keyOf(person, task)) && this.isDone(person, task),
    )
    for (const task of done) this.#earned.add(this.#keyOf(person, task))
    return done
  }

  #keyOf({ id }: Person, task: Task): string {
    return `${id} ${task.code} ${dailyTasks.includes(task) ? dayOf(this.world.now()) : ''}`
  }
}

export const rewards = perWorld((world) => new Rewards(world))

/** The tasks that still bring the user something, those of today first. */
export const openTasks = (world: World, me: Person): Task[] =>
  [signInTask(me, world), ...dailyTasks, ...newcomerTasks].filter((task) => !rewards(world).isDone(me, task))

/** The coins that a task of newcomers still brings the user; 0 once they are earned. */
export function rewardLeft(world: World, me: Person, code: NewcomerTask): number {
  const task = newcomerTasks.find((one) => one.code === code)
  return task && !rewards(world).isDone(me, task) ? task.coins : 0
}
