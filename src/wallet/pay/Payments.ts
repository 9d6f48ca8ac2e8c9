import { isForeground } from '~/core/appState'
import { KeyValueStore, readStoredUserId } from '~/core/KeyValueStore'
import type { Moment } from '~/core/moments'
import { latest, sleep, unawaited } from '~/core/signals'
import { untilBack } from '~/core/untilBack'
import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'

/** How long to wait after the user's return, until the service has heard from the payment app. */
const RETURN_MS = 500
/** The pauses between the looks for what was paid for: the service may hear of a payment much later than this app. */
const LOOKS_MS = [1000, 2000, 4000, 8000, 16_000, 32_000]
/** How long after the app's end a payment is still awaited. */
const KEPT_MS = 5 * 60_000

export const UNKNOWN_RESULT = '支付结果确认中，请稍后查看'
export const PAID_PENDING = '支付已完成，稍后自动到账，请勿重复支付'

interface Goods {
  /** The name of the kind, for the device's store. */
  readonly name: string
  /** What the user reads after a payment. */
  readonly thanks: string
  /** Loads what the user owns, and passes it on to `note`. Never rejects. */
  load(): Promise<void>
  /** When the user has got more: views that show it load it anew. */
  readonly arrival?: Moment
}

/** What tells the user how a payment ends. */
interface Teller {
  readonly thanks: string
  hasPaid: boolean
  showMessage(text: string): void
}

/**
 * The user's payments for one kind of goods. They outlive the views that sell it and, for some minutes, the app: phones
 * end it while the payment app is in front.
 */
export class Payments {
  /** Those whose goods may still come, the oldest first. */
  readonly awaited = new Set<Payment>()
  /** The payment that was begun last. */
  #last: Payment
  /** The view that sells and was opened or used last; a toast before the first one. A closed view tells nothing. */
  teller: Teller
  /** How much the user owned when it was loaded last. */
  #owned = Number.POSITIVE_INFINITY
  readonly #looks
  readonly #key

  /** Nobody waits for goods after `owner` has ended. */
  constructor(
    private readonly owner: AbortSignal,
    readonly goods: Goods,
  ) {
    this.teller = { thanks: goods.thanks, hasPaid: false, showMessage: showToast }
    this.#looks = latest(owner)
    this.#key = `payment ${readStoredUserId()} ${goods.name}`
    const [at = 0, owned = 0, isPaid = 0] = (KeyValueStore.current.read(this.#key) ?? []) as number[]
    this.#last = new Payment(this, isPaid === 1)
    if (Date.now() - at > KEPT_MS) return
    this.#owned = owned
    this.awaited.add(this.#last)
    void this.look()
  }

  /** What is still on its way, in words; empty when nothing is, or when the user has paid since they gave one up. */
  get news(): string {
    if ([...this.awaited].some(({ isThanked }) => isThanked)) return PAID_PENDING
    return this.awaited.has(this.#last) ? UNKNOWN_RESULT : ''
  }

  /** A view has been opened that sells. Who comes to buy again reads what is still on its way. */
  open(seller: Teller): void {
    this.teller = seller
    const { news } = this
    // Later, since React may be drawing the view.
    if (news) queueMicrotask(() => seller.showMessage(news))
  }

  /** Begins a payment, when the user is sent to whoever takes the money. */
  begin(seller: Teller): Payment {
    const payment = new Payment(this)
    this.#last = payment
    this.teller = seller
    this.awaited.add(payment)
    this.keep()
    // Not everybody leaves the app to pay.
    this.#goOnLooking()
    const back = untilBack(this.owner, RETURN_MS).then(() => this.look())
    unawaited(back, (error) => log.error('The return from a payment was not followed', error))
    return payment
  }

  /** Takes note of how much the user owns. Some payments get no answer, and only this shows that they have succeeded. */
  note(owned: number): void {
    const hasMore = owned > this.#owned
    this.#owned = owned
    if (hasMore) {
      const awaited = [...this.awaited]
      // Whoever has paid for one of several has most likely given up those before.
      const delivered = awaited.find(({ isThanked }) => isThanked) ?? awaited.at(-1)
      delivered?.onDelivered()
      void this.goods.arrival?.run()
    }
    this.keep()
  }

  /** Loads what the user owns, and goes on to do so until all that was paid for has come. */
  async look(): Promise<void> {
    if (this.owner.aborted) return
    await this.goods.load()
    this.#goOnLooking()
  }

  #goOnLooking(): void {
    const looks = this.#lookAgain(this.#looks.next())
    unawaited(looks, (error) => log.error('What was paid for was not awaited', error))
  }

  async #lookAgain(signal: AbortSignal): Promise<void> {
    for (const ms of LOOKS_MS) {
      await sleep(ms, signal)
      // Nothing is given up while the user is away, since they may be paying again.
      if (!isForeground.state) await untilBack(signal)
      if (this.awaited.size === 0) return
      await this.goods.load()
    }
    // The goods of two payments may have come at once, and counted as those of one.
    this.awaited.clear()
    this.keep()
  }

  /** Writes down whether the next start has something to wait for. */
  keep(): void {
    const store = KeyValueStore.current
    const isPaid = Number(this.news === PAID_PENDING)
    if (this.awaited.size > 0) void store.write(this.#key, [Date.now(), this.#owned, isPaid])
    else if (store.read(this.#key) !== null) void store.remove(this.#key)
  }
}

/** One payment, which hears how it has ended: from several sources, or from none. */
export class Payment {
  #isDelivered = false

  constructor(
    private readonly payments: Payments,
    /** Whether the user knows that they have paid. */
    public isThanked = false,
  ) {}

  #thank(): void {
    if (this.isThanked) return
    this.isThanked = true
    const { teller } = this.payments
    teller.hasPaid = true
    teller.showMessage(teller.thanks)
  }

  onDelivered(): void {
    this.#isDelivered = true
    this.payments.awaited.delete(this)
    // HarmonyOS's shop tells of each payment, and whatever repairs one does too.
    if (!isOhos()) this.#thank()
  }

  /** Never fails, since an error must not look as if the user hadn't paid. */
  async onPaid(): Promise<void> {
    this.#await()
    // The user is told before their goods are loaded: someone who waits on a slow network might pay again.
    this.#thank()
    await this.payments.look()
  }

  /** Nothing was paid, as far as is known: a later answer may correct that. */
  onRefused(message: string): void {
    if (this.isThanked) return
    this.payments.awaited.delete(this)
    this.payments.keep()
    this.payments.teller.showMessage(message)
  }

  /** The user may have paid. Without a message they know that by themselves. */
  async onUnclear(message = UNKNOWN_RESULT): Promise<void> {
    this.#await()
    if (message && !this.isThanked) this.payments.teller.showMessage(message)
    await this.payments.look()
  }

  #await(): void {
    if (!this.#isDelivered) this.payments.awaited.add(this)
  }
}
