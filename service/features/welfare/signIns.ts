import { SignDetailItem, SignInInfo } from '~/wallet/signIn/SignInInfo'
import { CODE, refuse } from '../../call'
import { dayOf, timeText } from '../../dates'
import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'

const DAY = 24 * 60 * 60 * 1000
/** When the reminders of a day begin. */
const MORNING = '09:00'
const rewards = [10, 15, 20, 25, 30, 40, 88]

interface Signed {
  /** How many days the user has signed in in a row, up to `lastDay`. */
  days: number
  lastDay: string
  isReminded: boolean
  /** The day of the latest reminder. */
  remindedDay: string
}

/** On which days users have signed in. A user who misses a day begins anew. */
class SignIns {
  readonly #byUser = new Map<number, Signed>()
  /** Whether the app asks users to sign in as soon as they see the home page. */
  asksAtHome = false

  constructor(private readonly world: World) {}

  hasSigned(person: Person): boolean {
    return this.#of(person).lastDay === this.#today()
  }

  infoOf(person: Person, origin: string): SignInInfo {
    const { days, isReminded } = this.#of(person)
    const nowDaySigned = this.hasSigned(person)
    const nowDayIndex = this.#dayIndexOf(person)
    return SignInInfo.make({
      nowDayIndex,
      nowDaySigned,
      showPopup: !nowDaySigned,
      signRemind: isReminded,
      signDetailList: rewards.map((coins, i) =>
        SignDetailItem.make({
          awardName: '金币',
          count: String(coins),
          dayIndex: i + 1,
          pic: `${origin}cdn/welfare/day-${i + 1}.svg`,
          hasSigned: i < (nowDayIndex === 1 && !nowDaySigned ? 0 : days),
          currentIndex: i + 1 === nowDayIndex,
        }),
      ),
      taskInfo: nowDaySigned ? '做任务，领更多金币' : '',
      touchType: nowDaySigned ? 'TaskCenter' : '',
    })
  }

  /** Signs a user in and gives the reward of the day, once, however often the app asks. */
  sign(person: Person, dayIndex: number): void {
    if (dayIndex !== this.#dayIndexOf(person)) throw refuse(CODE.badRequest, '新的一天开始了，请重新签到')
    if (this.hasSigned(person)) return
    Object.assign(this.#of(person), { days: dayIndex, lastDay: this.#today() })
    this.world.ledger.add(person.id, '签到奖励', { coins: this.rewardOf(person) })
  }

  /** The coins that the person gets for today, or has got. */
  rewardOf(person: Person): number {
    return rewards[this.#dayIndexOf(person) - 1] ?? 0
  }

  flipReminder(person: Person): void {
    const signed = this.#of(person)
    signed.isReminded = !signed.isReminded
  }

  /** Reminds those who want it and haven't signed in today, once a day from the morning on. */
  remind(): void {
    const today = this.#today()
    if (timeText(this.world.now()).slice(11) < MORNING) return
    for (const [id, signed] of this.#byUser) {
      const person = this.world.person(id)
      if (!person || !signed.isReminded || signed.lastDay === today || signed.remindedDay === today) continue
      signed.remindedDay = today
      const title = '签到提醒'
      this.world.im.notice(id, 'systemNoticeSender', {
        title,
        subTitle: title,
        body: `今天还没有签到，签到可以得到${this.rewardOf(person)}金币。`,
        icon: '',
        touchType: 'SignPopup',
        touchValue: '',
      })
    }
  }

  /** Which day of the week-long cycle today is for the person, from 1 on. */
  #dayIndexOf(person: Person): number {
    const { days, lastDay } = this.#of(person)
    if (lastDay === this.#today()) return days
    return lastDay === this.#yesterday() ? (days % rewards.length) + 1 : 1
  }

  /** The person's sign-ins: two for people from before the service's start. */
  #of({ id, hasPast }: Person): Signed {
    const known = this.#byUser.get(id) ?? {
      days: hasPast ? 2 : 0,
      lastDay: hasPast ? this.#yesterday() : '',
      isReminded: false,
      remindedDay: '',
    }
    this.#byUser.set(id, known)
    return known
  }

  #today = () => dayOf(this.world.now())
  #yesterday = () => dayOf(this.world.now() - DAY)
}

export const signIns = perWorld((world) => new SignIns(world))
