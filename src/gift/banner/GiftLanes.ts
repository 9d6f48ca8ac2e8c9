import { Notifier } from '~/core/Notifier'
import type { SendGiftEvent } from '../giftEvents'

const SLIDE_MS = 300
const STAY_MS = 2400
/** How long a banner stays while others wait. */
const SHORT_STAY_MS = 500

export interface GiftBanner {
  readonly id: number
  readonly gift: SendGiftEvent
  /** How often in a row the gift was sent. */
  readonly count: number
  readonly phase: 'entering' | 'shown' | 'leaving'
}

interface GiftLanesState {
  readonly top: GiftBanner | null
  readonly bottom: GiftBanner | null
}
type Lane = keyof GiftLanesState

/**
 * The banners of gifts, in two lanes. A gift that somebody sends again and again counts up on one banner; all others
 * wait until a lane is free.
 */
export class GiftLanes extends Notifier<GiftLanesState> {
  #waiting: readonly SendGiftEvent[] = []
  #lastId = 0
  readonly #timers = new Map<Lane, ReturnType<typeof setTimeout>>()

  constructor() {
    super({ top: null, bottom: null })
  }

  readonly offer = (gift: SendGiftEvent): void => {
    const lane = (['bottom', 'top'] as const).find((one) => isSameCombo(this.state[one]?.gift, gift))
    if (lane) this.#countUp(lane, gift)
    else {
      const place = this.#waiting.findIndex((one) => isSameCombo(one, gift))
      this.#waiting = place < 0 ? [...this.#waiting, gift] : this.#waiting.with(place, gift)
      this.#fillLanes()
    }
  }

  stop(): void {
    for (const timer of this.#timers.values()) clearTimeout(timer)
  }

  #countUp(lane: Lane, gift: SendGiftEvent): void {
    const banner = this.state[lane]
    if (!banner) return
    const phase = banner.phase === 'leaving' ? 'shown' : banner.phase
    this.patch({ [lane]: { ...banner, gift, count: countOf(gift), phase } })
    this.#stay(lane)
  }

  #fillLanes(): void {
    for (const lane of ['bottom', 'top'] as const) {
      const other = this.state[lane === 'top' ? 'bottom' : 'top']
      const gift = this.state[lane] ? undefined : this.#waiting.find((one) => !isSameCombo(other?.gift, one))
      if (!gift) continue
      this.#waiting = this.#waiting.filter((one) => one !== gift)
      const id = ++this.#lastId
      this.patch({ [lane]: { id, gift, count: countOf(gift), phase: 'entering' } })
      setTimeout(() => this.#move(lane, id, 'shown'), SLIDE_MS)
      this.#stay(lane)
    }
  }

  /** Lets the banner stay for its time from now on, and then leave. */
  #stay(lane: Lane): void {
    const id = this.state[lane]?.id ?? 0
    this.#after(this.#waiting.length > 0 ? SHORT_STAY_MS : STAY_MS, lane, () => {
      this.#move(lane, id, 'leaving')
      this.#after(SLIDE_MS, lane, () => {
        this.patch({ [lane]: null })
        this.#fillLanes()
      })
    })
  }

  #move(lane: Lane, id: number, phase: GiftBanner['phase']): void {
    const banner = this.state[lane]
    if (banner?.id === id) this.patch({ [lane]: { ...banner, phase } })
  }

  #after(ms: number, lane: Lane, next: () => void): void {
    clearTimeout(this.#timers.get(lane))
    this.#timers.set(lane, setTimeout(next, ms))
  }
}

const countOf = ({ times }: SendGiftEvent) => Math.max(1, times)

const isSameCombo = (one: SendGiftEvent | undefined, other: SendGiftEvent): boolean =>
  one?.userId === other.userId && one.nickname === other.nickname && one.giftId === other.giftId
