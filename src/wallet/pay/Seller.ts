import { Value } from '~/core/Notifier'
import { showToast } from '~/ui/feedback/toast'
import type { Payments } from './Payments'

/** Sells something to a view, until the view's signal aborts. What the user has paid by then lives on in `payments`. */
export abstract class Seller {
  /** Whether the user has paid since the view was opened. */
  hasPaid = false
  /** Whether an order is under way: no second one starts meanwhile. */
  readonly isPaying = new Value(false)

  constructor(
    readonly signal: AbortSignal,
    readonly payments: Payments,
  ) {}

  /** What the user reads after a payment. */
  get thanks(): string {
    return this.payments.goods.thanks
  }

  showMessage(text: string): void {
    if (!this.signal.aborted) showToast(text)
  }
}
