import { isForeground } from '~/core/appState'
import type { Moment } from '~/core/moments'
import { latest, sleep, unawaited } from '~/core/signals'
import { untilBack } from '~/core/untilBack'
import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { randomId } from '~/platform/randomId'
import { showToast } from '~/ui/feedback/toast'
import { keptPayments } from './keptPayments'

/** How long a slow line may keep the user from paying, while it is found out what they own already. */
const COUNT_MS = 1000
/** How long to wait after the user's return, until the service has heard from the payment app. */
const RETURN_MS = 500
/** The pauses between the looks for what was paid for: the service may hear of a payment much later than this app. */
const LOOKS_MS = [1000, 2000, 4000, 8000, 16_000, 32_000]
/** The pause between further looks, which are needed as long as the service doesn't answer. */
const MORE_MS = 32_000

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

/** What tells the user how a payment ends: a view that sells, until its signal aborts. */
interface Teller {
  readonly signal: AbortSignal
  readonly thanks: string
  hasPaid: boolean
  showMessage(text: string): void
}

/**
 * The user's payments for one kind of goods. They outlive the views that sell it and, for some minutes, the app: phones
 * end it while the payment app is in front. A payment is forgotten when its goods have come, when it was refused, or when
 * the service still knows nothing of it a minute after the user's return.
 */
export class Payments {
  /** Those whose goods may still come, the oldest first. */
  readonly awaited = new Set<Payment>()
  /** The one that was used last stands at the end. */
  #tellers: readonly Teller[] = []
  /** How much the user owned when it was loaded last; null before that. */
  #owned: number | null = null
  /** Whether the service has answered since the last look began. */
  #isAnswered = false
  readonly #looks

  /** Nobody waits for goods after `owner` has ended. */
  constructor(
    private readonly owner: AbortSignal,
    readonly goods: Goods,
  ) {
    this.#looks = latest(owner)
  }

  /** Goes on to wait for what was paid for just before the app ended. The app itself thanks, where no view does. */
  async resume(): Promise<void> {
    const mine = keptPayments.mine().filter(({ goods }) => goods === this.goods.name)
    await Promise.all(mine.map(({ id }) => this.#takeOver(id)))
  }

  async #takeOver(id: string): Promise<void> {
    const { owner: signal, goods } = this
    const left = await keptPayments.takeOver(id)
    if (!left || signal.aborted) return
    this.awaited.add(new Payment(this, id, left.at, left.isPaid))
    this.#owned = left.owned
    if (!this.teller) this.#use({ signal, thanks: goods.thanks, hasPaid: false, showMessage: showToast })
    await this.look()
  }

  /** The awaited ones without those that the user is still making on a web page. */
  get #made(): readonly Payment[] {
    return [...this.awaited].filter(({ isOnPage }) => !isOnPage)
  }

  /** What is still on its way, in words; empty when nothing is. */
  get news(): string {
    if ([...this.awaited].some(({ isPaid }) => isPaid)) return PAID_PENDING
    return this.awaited.size > 0 ? UNKNOWN_RESULT : ''
  }

  /** A view has been opened that sells. Who comes to buy again reads what is still on its way. */
  greet(view: Teller): void {
    this.#use(view)
    if (this.news) view.showMessage(this.news)
  }

  #use(teller: Teller): void {
    this.#tellers = [...this.#tellers.filter((one) => one !== teller && !one.signal.aborted), teller]
  }

  /** Who tells the user how a payment ends. A closed view tells nothing. */
  get teller(): Teller | undefined {
    return this.#tellers.findLast(({ signal }) => !signal.aborted)
  }

  /** Finds out what the user owns before they pay: what they have got elsewhere by then was not bought here. */
  async takeStock(): Promise<void> {
    // An answer that comes too late to wait for still tells what was there before.
    if (this.#made.length === 0) this.#owned = null
    await Promise.race([this.goods.load(), sleep(COUNT_MS)])
  }

  /** Begins a payment, when the user is sent to whoever takes the money. With an `id` it is found in all windows. */
  begin(view: Teller, id = randomId()): Payment {
    const payment = new Payment(this, id)
    this.#use(view)
    this.remember(payment)
    // Not everybody leaves the app to pay.
    this.#goOnLooking()
    const back = untilBack(this.owner, RETURN_MS).then(() => this.look())
    unawaited(back, (error) => log.error('The return from a payment was not followed', error))
    return payment
  }

  remember(payment: Payment): void {
    if (this.owner.aborted) return
    this.awaited.add(payment)
    const { id, at, isPaid } = payment
    void keptPayments.keep({ id, at, isPaid, goods: this.goods.name, owned: this.#owned })
  }

  forget(payment: Payment): void {
    this.awaited.delete(payment)
    void keptPayments.remove(payment.id)
  }

  /** Takes note of how much the user owns. Some payments get no answer, and only this shows that they have succeeded. */
  note(owned: number): void {
    this.#isAnswered = true
    const made = this.#made
    // What comes while the user is still paying on a page is counted once that has closed.
    if (this.#owned !== null && made.length === 0 && this.awaited.size > 0) return
    const hasMore = this.#owned !== null && owned > this.#owned
    this.#owned = owned
    if (hasMore) {
      // Whoever has paid for one of several has most likely given up those before.
      const delivered = made.find(({ isPaid }) => isPaid) ?? made.at(-1)
      delivered?.onDelivered()
      void this.goods.arrival?.run()
    }
    // The next start has to compare with it too.
    for (const payment of this.awaited) this.remember(payment)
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
    for (let looks = 0; looks < LOOKS_MS.length || !this.#isAnswered; looks++) {
      await sleep(LOOKS_MS[looks] ?? MORE_MS, signal)
      // Nothing is given up while the user is away, since they may be paying again.
      if (!isForeground.state) await untilBack(signal)
      if (this.awaited.size === 0) return
      this.#isAnswered = false
      await this.goods.load()
    }
    // Another payment may have begun during the last look.
    signal.throwIfAborted()
    // The goods of two payments may have come at once, and counted as those of one.
    for (const payment of this.#made) this.forget(payment)
  }
}

/** One payment, which hears how it has ended: from several sources, or from none. */
export class Payment {
  /** Whether the page is still open on which the user pays. */
  isOnPage = false
  #isDelivered = false

  constructor(
    private readonly payments: Payments,
    readonly id: string,
    readonly at = Date.now(),
    public isPaid = false,
  ) {}

  #thank(isThanked = false): void {
    if (this.isPaid) return
    this.isPaid = true
    const { teller } = this.payments
    if (!teller) return
    teller.hasPaid = true
    if (!isThanked) teller.showMessage(teller.thanks)
  }

  onDelivered(): void {
    this.#isDelivered = true
    this.payments.forget(this)
    // HarmonyOS's shop tells of each payment, and whatever repairs one does too.
    if (!isOhos()) this.#thank()
  }

  /**
   * Never fails, since an error must not look as if the user hadn't paid. `isThanked` says that they have read elsewhere
   * that they have.
   */
  async onPaid(isThanked = false): Promise<void> {
    // The user is told before their goods are loaded: someone who waits on a slow network might pay again.
    this.#thank(isThanked)
    this.#await()
    await this.payments.look()
  }

  /** Nothing was paid, as far as is known: a later answer may correct that. */
  onRefused(message: string): void {
    if (this.isPaid) return
    this.payments.forget(this)
    this.payments.teller?.showMessage(message)
  }

  /** The user may have paid. */
  async onUnclear(message = UNKNOWN_RESULT): Promise<void> {
    this.#await()
    if (!this.isPaid) this.payments.teller?.showMessage(message)
    await this.payments.look()
  }

  #await(): void {
    if (!this.#isDelivered) this.payments.remember(this)
  }
}
