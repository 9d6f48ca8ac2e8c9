import { TaskAd, TaskHomeInfo, TaskType, UserTask } from '~/wallet/tasks/TaskHomeInfo'
import type { Call } from '../../call'
import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'
import { postsOf } from '../posts/allPosts'
import { signIns } from './signIns'

interface Task {
  readonly code: string
  readonly name: string
  readonly desc: string
  readonly coins: number
  readonly total: number
  /** What the app opens when the user taps the task. */
  readonly touchType: string
  readonly count: (person: Person, world: World) => number
}

const newcomer: readonly Task[] = [
  {
    code: 'RealPerson',
    name: '完成真人认证',
    desc: '让别人放心和你聊天，回复率提升3倍',
    coins: 50,
    total: 1,
    touchType: 'RealHead',
    count: ({ realPerson }) => Number(realPerson),
  },
  {
    code: 'FirstRecharge',
    name: '第一次充值',
    desc: '任意金额都算，到账后马上完成',
    coins: 30,
    total: 1,
    touchType: 'Recharge',
    count: ({ id }, { ledger }) => Number(ledger.linesOf(id).some(({ isBought }) => isBought)),
  },
  {
    code: 'Membership',
    name: '成为会员',
    desc: '聊天5折，还能看见谁看过你',
    coins: 66,
    total: 1,
    touchType: 'VipCenter',
    count: ({ vip }) => Number(vip),
  },
]

const daily: readonly Task[] = [
  {
    code: 'SignIn',
    name: '每日签到',
    desc: '连续签到七天，奖励一天比一天多',
    coins: 5,
    total: 1,
    touchType: 'SignPopup',
    count: (person, world) => Number(signIns(world).hasSigned(person)),
  },
  {
    code: 'Letters',
    name: '和3个人打招呼',
    desc: '一句真诚的话，比十个表情更有用',
    coins: 10,
    total: 3,
    touchType: 'Recommend',
    count: ({ id }, world) => letterDays(world).writtenTo(id),
  },
  {
    code: 'Post',
    name: '发布一条动态',
    desc: '让附近的人看看你今天在做什么',
    coins: 15,
    total: 1,
    touchType: 'PubPost',
    count: ({ id }, world) =>
      postsOf(world, id, id).filter(({ time }) => dayOf(time) === dayOf(world.now())).length,
  },
]

const dayOf = (time: number): string => new Date(time).toDateString()

/** To how many people each user has written today. */
class LetterDays {
  readonly #seen = new Map<string, Set<number>>()

  constructor(private readonly world: World) {
    world.on('messageSent', ({ from, to }) => {
      const key = this.#key(from)
      this.#seen.set(key, (this.#seen.get(key) ?? new Set()).add(to))
    })
  }

  writtenTo(userId: number): number {
    return this.#seen.get(this.#key(userId))?.size ?? 0
  }

  #key = (userId: number) => `${userId} ${dayOf(this.world.now())}`
}
export const letterDays = perWorld((world) => new LetterDays(world))

/** The rewards that have been paid, by user, task and day: some tasks come back each day. */
const paid = perWorld(() => new Set<string>())

function shownTask(task: Task, { me, world, origin }: Call, day: string): UserTask {
  const { code, name, desc, coins, total, touchType, count } = task
  const nowCount = Math.min(total, count(me, world))
  const isDone = nowCount === total
  const key = `${me.id} ${code} ${day}`
  if (isDone && !paid(world).has(key)) {
    paid(world).add(key)
    world.ledger.add(me.id, `任务奖励：${name}`, { coins })
  }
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

/** The user's tasks. Pays the rewards of those that are done. */
export function taskHome(call: Call): TaskHomeInfo {
  const { world, origin } = call
  const group = (taskType: string, taskTypeName: string, tasks: readonly Task[], day: string) =>
    TaskType.make({ taskType, taskTypeName, taskList: tasks.map((task) => shownTask(task, call, day)) })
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
    typeList: [group('New', '新人任务', newcomer, ''), group('Daily', '每日任务', daily, dayOf(world.now()))],
  })
}
