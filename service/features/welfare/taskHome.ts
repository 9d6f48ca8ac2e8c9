import { TaskAd, TaskHomeInfo, TaskType, UserTask } from '~/wallet/tasks/TaskHomeInfo'
import type { Call } from '../../call'
import { rewards } from './rewards'
import { dailyTasks, newcomerTasks, signInTask, type Task } from './tasks'

/** The user's tasks, as the task centre shows them. */
export function taskHome(call: Call): TaskHomeInfo {
  const { me, world, origin } = call
  const group = (taskType: string, taskTypeName: string, tasks: readonly Task[]) =>
    TaskType.make({ taskType, taskTypeName, taskList: tasks.map((task) => shownTask(task, call)) })
  return TaskHomeInfo.make({
    adList: [
      TaskAd.make({
        adId: 'party',
        resUrl: `${origin}cdn/wallet/banner-party.svg`,
        touchType: 'H5',
        touchValue: `${origin}web/party.html?nav=n`,
      }),
    ],
    taskType: 'New',
    typeList: [
      group('New', '新人任务', newcomerTasks),
      group('Daily', '每日任务', [signInTask(me, world), ...dailyTasks]),
    ],
  })
}

function shownTask(task: Task, { me, world, origin }: Call): UserTask {
  const { code, name, desc, coins, total, touchType, count } = task
  const isDone = rewards(world).isDone(me, task)
  const nowCount = isDone ? total : count(me, world)
  return UserTask.make({
    taskCode: code,
    taskName: total > 1 ? `${name} (${nowCount}/${total})` : name,
    taskDesc: desc,
    awardInfo: `+${coins}金币`,
    awardPic: `${origin}assets/images/common/icon_coin.png`,
    nowCount,
    totalCount: total,
    touchType,
    taskStatus: isDone ? 'Finish' : 'NotFinish',
  })
}
