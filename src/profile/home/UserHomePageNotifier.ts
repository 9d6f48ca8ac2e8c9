import { currentCall, usedFreeMinute } from '~/core/appState'
import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { userIdProvider } from '~/core/session'
import { type Latest, latest } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { type PostChange, postChanges } from '~/feed/models/PostChange'
import { markStruckUp } from '~/home/lists/homeLists'
import { finishGreetings } from '~/home/strikeUp/finishGreetings'
import { type GreetingResult, payAndGreet } from '~/home/strikeUp/payAndGreet'
import { writtenTo } from '~/home/strikeUp/writtenTo'
import { onTalk } from '~/im/events/onTalk'
import { ChatUser } from '~/im/models/ChatUser'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { profileApi } from '../profileApi'
import type { PersonalInfo } from './PersonalInfo'

interface UserDetailState {
  readonly detail: PersonalInfo | null
  readonly loading: boolean
  /** The error of the last load; null unless that load has failed. */
  readonly error: unknown
}
const nothing: UserDetailState = { detail: null, loading: false, error: null }

/** The home pages that the user has seen, by the person's id: several may be open at once. */
export class UserHomePageNotifier extends Notifier<ReadonlyMap<number, UserDetailState>> {
  readonly #session
  readonly #loads = new Map<number, Latest>()

  constructor(session: AbortSignal) {
    super(new Map())
    this.#session = session
    // A page that still shows an older answer has no button to try again, so it is loaded when the network is back.
    const loadAgain = () => {
      for (const [userId, { detail, error }] of this.state) if (detail && error) void this.load(userId)
    }
    moments.networkBack.add(loadAgain, { signal: session })
    // The user's own page shows pictures of their posts, and the number of them.
    const followOwnPosts = (change: PostChange | null) => {
      const userId = userIdProvider.state
      if (change?.deleted && userId !== null && this.state.has(userId)) void this.load(userId)
    }
    postChanges().subscribe(followOwnPosts, { signal: session })
    const takeOffer = (used: { of: number } | null) => used && this.#changed(used.of, { freeTime: false })
    usedFreeMinute.subscribe(takeOffer, { signal: session })
    // A running load isn't repeated, or its owner would take that for a visit: its answer is read with `writtenTo`.
    const followTalk = (userId: number) => {
      const { detail } = this.of(userId)
      if (detail?.greeted === false) this.#set(userId, { detail: { ...detail, greeted: true } })
    }
    onTalk(followTalk, { signal: session })
  }

  of(userId: number): UserDetailState {
    return this.state.get(userId) ?? nothing
  }

  /** Loads a home page; what was loaded before stays shown meanwhile. Never rejects: a failure stands in the state. */
  async load(userId: number): Promise<void> {
    const signal = this.#loadsOf(userId).next()
    this.#set(userId, { loading: true, error: null })
    try {
      const info = await profileApi.requestUserHomePage({ userId: String(userId) }, { signal })
      if (signal.aborted) return
      finishGreetings([{ userId, greeted: info.greeted }])
      const greeted = info.greeted || writtenTo().has(userId)
      // They have talked to each other since the last load.
      if (greeted && this.of(userId).detail?.greeted === false) markStruckUp(userId)
      const detail = { ...info, userId, greeted, isSelf: userIdProvider.state === userId }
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

  /**
   * Blocks a person or unblocks them. When the request fails, rejects and changes nothing. A call with somebody who is
   * being blocked ends at once, whatever the service answers.
   */
  async setBlack(userId: number, black: boolean): Promise<void> {
    if (black && currentCall.state?.partnerId === userId) void moments.activitiesEnd.run()
    const request = black ? profileApi.blockUser : profileApi.unblockUser
    const send = () => request({ friendId: userId }, { signal: this.#session })
    await askAgainIfLost(send, this.#session)
    this.#changed(userId, { black })
  }

  /**
   * Changes what is shown of a person. Repeats a load that is under way, since its answer may be older than the change.
   */
  #changed(userId: number, fields: Partial<PersonalInfo>): void {
    // A page that was never opened isn't loaded either: its owner would take that for a visit.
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
