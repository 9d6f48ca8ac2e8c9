import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'
import { rewards } from '../welfare/rewards'

export const DAY = 24 * 60 * 60 * 1000

interface Membership {
  /** ms since the epoch */
  until: number
  /** Whether the user has agreed to pay again and again. */
  renewsItself: boolean
}

/** Knows until when each user is a member. What others see of it is `person.vip`. */
class Memberships {
  readonly #byUser = new Map<number, Membership>()

  constructor(private readonly world: World) {}

  remainingDays(person: Person): number {
    return person.vip ? Math.max(1, Math.ceil((this.#of(person).until - this.world.now()) / DAY)) : 0
  }

  renewsItself(person: Person): boolean {
    return person.vip && this.#of(person).renewsItself
  }

  /** Makes a person a member for so many days, or so many days longer. */
  extend(person: Person, days: number, renewsItself: boolean): void {
    const membership = this.#of(person)
    membership.until = (person.vip ? membership.until : this.world.now()) + days * DAY
    membership.renewsItself ||= renewsItself
    person.vip = true
    this.world.im.push(person.id, 'OpenVipResult', { success: 'True', content: '会员已开通' })
    rewards(this.world).pay(person.id)
  }

  /** Takes back the user's agreement to pay again and again. What is paid for stays. */
  stopRenewing(person: Person): void {
    this.#of(person).renewsItself = false
  }

  /** The memberships that end before `time`, in ms since the epoch. */
  endingBy(time: number): (Membership & { person: Person })[] {
    return [...this.#byUser].flatMap(([id, membership]) => {
      const person = this.world.person(id)
      return person?.vip && membership.until <= time ? [{ ...membership, person }] : []
    })
  }

  end(person: Person): void {
    person.vip = false
    this.#byUser.delete(person.id)
  }

  /** The person's membership: a month for members from before the service's start. */
  #of({ id }: Person): Membership {
    const known = this.#byUser.get(id) ?? { until: this.world.now() + 30 * DAY, renewsItself: false }
    this.#byUser.set(id, known)
    return known
  }
}

export const memberships = perWorld((world) => new Memberships(world))
