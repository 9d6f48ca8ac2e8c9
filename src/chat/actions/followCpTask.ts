import { log } from '~/platform/log'
import { loadCpGuide, type SingleCpTask } from '~/social/cp/CpGuideInfo'
import { type CpTaskChangeBean, chatEvents } from '../chatEvents'

/** Shows the task of two close friends, and their progress, until it is done, its time is over or the signal aborts. */
export async function followCpTask(
  friendId: number,
  show: (task: SingleCpTask | null) => void,
  signal: AbortSignal,
): Promise<void> {
  const done = new AbortController()
  const until = { signal: AbortSignal.any([signal, done.signal]) }
  let shown: SingleCpTask | null = null
  const set = (task: SingleCpTask | null) => {
    shown = task
    show(task)
    if (!task) done.abort()
  }
  try {
    const { taskInfo } = await loadCpGuide({ friendId }, { signal })
    if (signal.aborted || !taskInfo) return
    set(taskInfo)
    if (taskInfo.ttl > 0) {
      const timer = setTimeout(() => set(null), taskInfo.ttl * 1000)
      until.signal.addEventListener('abort', () => clearTimeout(timer), { once: true })
    }
    const change = ({ userIds, taskCode, nowCount, totalCount }: CpTaskChangeBean) => {
      if (!shown || taskCode !== shown.taskCode || !userIds.includes(friendId)) return
      set(nowCount < totalCount ? { ...shown, nowCount, totalCount } : null)
    }
    chatEvents.listen({ CpTaskChange: change }, until)
  } catch (error) {
    if (!signal.aborted) log.error('获取好友任务引导失败: ', error)
  }
}
