import { createHash } from 'node:crypto'
import { perWorld, type World } from '../../world'
import { rewards } from '../welfare/rewards'

interface Purchase {
  readonly orderNo: string
  readonly userId: number
  /** What is bought, in the user's words: "300金币". */
  readonly title: string
  readonly yuan: number
  /** Gives the user what was paid for. Runs once, however often the payment is reported. */
  readonly deliver: () => void
  /** Whether the order can't be paid any more, because its price has ended. */
  readonly isOver?: (() => boolean) | undefined
  /**
   * Whether the order is paid in HarmonyOS's shop: then the user gets what was paid for when the app brings the shop's
   * receipt.
   */
  readonly byReceipt: boolean
  /** When the order was paid, in ms since the epoch; 0 before. */
  paidAt: number
  isDelivered: boolean
  hasInvoice: boolean
}

/** How much later than the user's app the service hears of a payment in another app, in ms. */
export const HEARS_AFTER_MS = 3000

/** What users have ordered and paid for: coins, memberships, whatever costs money. */
class Purchases {
  /** How much later this service hears of such a payment. At 0 the goods are there before the app hears of it. */
  hearsAfter = HEARS_AFTER_MS
  readonly #byOrder = new Map<string, Purchase>()

  constructor(private readonly world: World) {}

  /** Adds an order. Gives its number, by which the payment apps know it. */
  order(
    order: Pick<Purchase, 'userId' | 'title' | 'yuan' | 'deliver'> &
      Partial<Pick<Purchase, 'isOver' | 'byReceipt'>>,
  ): string {
    const orderNo = `W${this.world.now()}${String(this.#byOrder.size).padStart(6, '0')}`
    this.#byOrder.set(orderNo, {
      byReceipt: false,
      ...order,
      orderNo,
      paidAt: 0,
      isDelivered: false,
      hasInvoice: false,
    })
    return orderNo
  }

  find(orderNo: string): Purchase | null {
    return this.#byOrder.get(orderNo) ?? null
  }

  /** Marks an order as paid, and gives the user what was bought. */
  pay(purchase: Purchase): void {
    purchase.paidAt ||= this.world.now()
    if (!purchase.byReceipt) this.#deliver(purchase)
  }

  /** Marks an order as paid in a payment app. The user gets what was bought once the service has heard of it. */
  payElsewhere(purchase: Purchase): void {
    if (purchase.paidAt) return
    purchase.paidAt = this.world.now()
    if (this.hearsAfter === 0) this.pay(purchase)
    else setTimeout(() => this.pay(purchase), this.hearsAfter).unref()
  }

  /** Gives the user what a receipt of the shop stands for; false when the shop hasn't written the receipt. */
  redeem(receipt: string): boolean {
    const purchase = this.find(receipt.split('.')[0] ?? '')
    if (!purchase?.paidAt || receiptOf(purchase) !== receipt) return false
    this.#deliver(purchase)
    return true
  }

  /** The yuan that the user has paid since the last invoice. */
  withoutInvoice(userId: number): number {
    return this.#paidBy(userId).reduce((sum, { yuan, hasInvoice }) => sum + (hasInvoice ? 0 : yuan), 0)
  }

  /** Marks the user's payments as invoiced; false when there is nothing to write an invoice for. */
  makeInvoice(userId: number): boolean {
    if (this.withoutInvoice(userId) === 0) return false
    for (const purchase of this.#paidBy(userId)) purchase.hasInvoice = true
    return true
  }

  #paidBy(userId: number): Purchase[] {
    return [...this.#byOrder.values()].filter((one) => one.userId === userId && one.paidAt > 0)
  }

  #deliver(purchase: Purchase): void {
    if (purchase.isDelivered) return
    purchase.isDelivered = true
    purchase.deliver()
    rewards(this.world).pay(purchase.userId)
  }
}

export const purchases = perWorld((world) => new Purchases(world))

/** The shop's receipt for a paid order. Nobody else can write a receipt: it is signed. */
export const receiptOf = ({ orderNo }: Pick<Purchase, 'orderNo'>): string =>
  `${orderNo}.${createHash('sha256').update(`${SHOP_SECRET}${orderNo}`).digest('base64url')}`
const SHOP_SECRET = 'shop '
