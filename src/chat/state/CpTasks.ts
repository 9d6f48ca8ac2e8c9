import { lastSeen } from '~/core/lastSeen'
import { Notifier } from '~/core/Notifier'
import { int, list, object, type RecordOf, record } from '~/core/record'
import { perUser } from '~/core/userScope'
import { loadCpGuide, SingleCpTask } from '~/social/cp/CpGuideInfo'
import { type CpTaskChangeBean, chatEvents } from '../chatEvents'

const FriendTask = record('FriendTask', { friendId: int(), task: object(SingleCpTask) })
type FriendTask = RecordOf<typeof FriendTask>

const lastTasks = lastSeen('last_cp_tasks', record('LastCpTasks', { tasks: list(FriendTask) }))

/** The open tasks of close friends, as their chats have shown them last. There they stand at once, also after a start. */
class CpTasks extends Notifier<readonly FriendTask[]> {
  constructor(signal: AbortSignal) {
    super(lastTasks.read()?.tasks ?? [])
    this.subscribe((tasks) => lastTasks.keep({ tasks }), { signal })
    chatEvents.listen({ CpTaskChange: (change) => this.#change(change) }, { signal })
  }

  /** Asks the service for the task of a friend; null when there is none. */
  async load(friendId: number, signal: AbortSignal): Promise<SingleCpTask | null> {
    const { taskInfo } = await loadCpGuide({ friendId }, { signal })
    signal.throwIfAborted()
    this.set(friendId, taskInfo)
    return taskInfo
  }

  set(friendId: number, task: SingleCpTask | null): void {
    const others = this.state.filter((each) => each.friendId !== friendId)
    this.publish(task ? [...others, { friendId, task }] : others)
  }

  #change({ userIds, taskCode, nowCount, totalCount }: CpTaskChangeBean): void {
    for (const { friendId, task } of this.state) {
      if (task?.taskCode !== taskCode || !userIds.includes(friendId)) continue
      this.set(friendId, nowCount < totalCount ? { ...task, nowCount, totalCount } : null)
    }
  }
}

export const cpTasks = perUser((signal) => new CpTasks(signal))
