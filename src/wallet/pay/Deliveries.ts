import type { Moment } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { type Latest, latest } from '~/core/signals'

interface Kind<Goods> {
  hasMore(now: Goods, before: Goods): boolean
  /** When the user has got more: views that show it load it anew. */
  readonly arrival?: Moment
}

/**
 * What was paid for and has not come yet, of one kind of goods. All views that sell the kind share it: the service may
 * hear of a payment after its view was closed, while the next one sells. The state counts how often the user has got
 * something that no reported payment explains.
 */
export class Deliveries<Goods = unknown> extends Notifier<number> {
  /** How many payments were reported whose goods have not come yet. */
  due = 0
  /** The looks for the goods. Those after a new payment take the place of the earlier ones. */
  readonly looks: Latest
  /** What the user owned when it was loaded last. */
  #owned: Goods | null = null

  /** Nobody waits for goods after `owner` has ended. */
  constructor(
    owner: AbortSignal,
    private readonly kind: Kind<Goods>,
  ) {
    super(0)
    this.looks = latest(owner)
  }

  /** Takes note of what the service says that the user owns. */
  note(now: Goods): void {
    const before = this.#owned
    this.#owned = now
    if (before === null || !this.kind.hasMore(now, before)) return
    if (this.due > 0) this.due--
    else this.publish(this.state + 1)
    void this.kind.arrival?.run()
  }
}
