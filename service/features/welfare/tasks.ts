import { dayOf } from '../../dates'
import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'
import { postsOf } from '../posts/allPosts'
import { ownProfiles } from '../profile/ownProfiles'
import { signIns } from './signIns'

export interface Task {
  readonly code: string
  readonly name: string
  readonly desc: string
  readonly coins: number
  readonly total: number
  /** What the app opens when the user taps the task. */
  readonly touchType: string
  readonly count: (person: Person, world: World) => number
}

/** What each user can do once. The editor of the profile promises some of these rewards, by their codes. */
export const newcomerTasks = [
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
    code: 'RealName',
    name: '完成实名认证',
    desc: '视频通话和提现都要先实名',
    coins: 30,
    total: 1,
    touchType: 'RealName',
    count: ({ realName }) => Number(realName),
  },
  {
    code: 'Photo',
    name: '上传一张生活照',
    desc: '有照片的人，更容易收到回复',
    coins: 20,
    total: 1,
    touchType: 'EditMineHomePage',
    count: ({ photos }) => photos.length,
  },
  {
    code: 'Voice',
    name: '录制语音签名',
    desc: '让声音替你打第一个招呼',
    coins: 20,
    total: 1,
    touchType: 'Voice',
    count: (person, world) => Number(ownProfiles(world).of(person).voice !== null),
  },
  {
    code: 'FirstRecharge',
    name: '第一次充值',
    desc: '任意金额都算，到账后马上完成',
    coins: 30,
    total: 1,
    touchType: 'Recharge',
    count: ({ id }, { ledger }) => Number(ledger.hasBought(id)),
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
] as const satisfies readonly Task[]
export type NewcomerTask = (typeof newcomerTasks)[number]['code']

/** What each user can do every day, beside the sign-in, whose reward grows from day to day. */
export const dailyTasks: readonly Task[] = [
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

/** The sign-in as a task. It pays its reward itself. */
export const signInTask = (person: Person, world: World): Task => ({
  code: 'SignIn',
  name: '每日签到',
  desc: '连续签到七天，奖励一天比一天多',
  coins: signIns(world).rewardOf(person),
  total: 1,
  touchType: 'SignPopup',
  count: () => Number(signIns(world).hasSigned(person)),
})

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
