import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { userIdProvider } from '~/core/session'
import { type Latest, latest } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { type GreetingResult, payAndGreet } from '~/home/strikeUp/payAndGreet'
import { ChatUser } from '~/im/models/ChatUser'
import { profileApi } from '../profileApi'
import type { PersonalInfo } from './PersonalInfo'

interface UserDetailState {
  readonly detail: PersonalInfo | null
  readonly loading: boolean
  /** Of the last load; null unless it has failed. */
  readonly error: unknown
}
const nothing: UserDetailState = { detail: null, loading: false, error: null }

/** The home pages that the user has seen, one entry a person: several may be open at once. */
export class UserHomePageNotifier extends Notifier<ReadonlyMap<number, UserDetailState>> {
  readonly #session
  readonly #loads = new Map<number, Latest>()

  constructor(session: AbortSignal) {
    super(new Map())
    this.#session = session
    // A page that shows an older answer has no button to try again.
    const loadAgain = () => {
      for (const [userId, { detail, error }] of this.state) if (detail && error) void this.load(userId)
    }
    moments.networkBack.add(loadAgain, { signal: session })
  }

  of(userId: number): UserDetailState {
    return this.state.get(userId) ?? nothing
  }

  /** Never rejects: a failure stands in the state. What was loaded before stays shown meanwhile. */
  async load(userId: number): Promise<void> {
    const signal = this.#loadsOf(userId).next()
    this.#set(userId, { loading: true, error: null })
    try {
      const info = await profileApi.requestUserHomePage({ userId: String(userId) }, { signal })
      if (signal.aborted) return
      const detail = { ...info, userId, isSelf: userIdProvider.state === userId }
      this.#set(userId, { detail, loading: false })
    } catch (error) {
      if (!signal.aborted)
        this.#set(userId, {
          loading: false,
          error,
        })
    }
  }

  /** Pays for a first greeting and sends it. Rejects when the request fails. */
  async payAndGreet(userId: number): Promise<GreetingResult> {
    const { detail } = this.of(userId)
    const receiver = detail && {
      nickname: detail.nickname,
      headPic: detail.headPic,
      age: detail.age,
      sex: detail.sex,
      city: detail.currentCity,
      distance: detail.distance,
      vip: detail.vip,
    }
    const result = await payAndGreet(ChatUser.make({ ...receiver, userId }))
    if (result.outcome === 'done') this.#changed(userId, { greeted: true })
    return result
  }

  /** Blocks somebody, or takes it back. Rejects when the request fails; then nothing has changed. */
  async setBlack(userId: number, black: boolean): Promise<void> {
    const request = black ? profileApi.blockUser : profileApi.unblockUser
    await request({ friendId: userId }, { signal: this.#session })
    this.#changed(userId, { black })
  }

  /**
   * Changes what is shown of a person. A load under way is repeated, since its answer may be older than the
   * change.
   */
  #changed(userId: number, fields: Partial<PersonalInfo>): void {
    // Nobody looks at a page that was never asked for, and whose load its owner would take for a visit.
    if (this.#session.aborted || !this.state.has(userId)) return
    const { detail, loading } = this.of(userId)
    if (detail) this.#set(userId, { detail: { ...detail, ...fields } })
    if (!detail || loading) void this.load(userId)
  }

  #set(userId: number, fields: Partial<UserDetailState>): void {
    this.publish(new Map(this.state).set(userId, { ...this.of(userId), ...fields }))
  }

  #loadsOf(userId: number): Latest {
    const loads = this.#loads.get(userId) ?? latest(this.#session)
    this.#loads.set(userId, loads)
    return loads
  }
}

export const userHomePages = perUser((signal) => new UserHomePageNotifier(signal))
