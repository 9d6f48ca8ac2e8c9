import { perWorld, type World } from '../../world'
import type { Offer } from './offers'

/** How long after a coupon's end, in ms, its price still counts: the user has just seen it. */
const GRACE = 10_000

/** The coupons of all users. The key of each names its user and what it makes cheaper. */
class Coupons {
  /** When each coupon ends, in ms since the epoch; 0 once it is spent. */
  readonly #ends = new Map<string, number>()

  constructor(private readonly world: World) {}

  /** Whether there has ever been this coupon. */
  has(key: string): boolean {
    return this.#ends.has(key)
  }

  give(key: string, ms: number): void {
    this.#ends.set(key, this.world.now() + ms)
  }

  spend(key: string): void {
    this.#ends.set(key, 0)
  }

  /** How long a coupon still counts, in ms; below zero once it has ended or is spent. */
  left(key: string): number {
    return (this.#ends.get(key) ?? 0) - this.world.now()
  }

  /** Makes an offer cheaper while the coupon counts. It lowers one price, however many orders were made with it. */
  lower(offer: Offer, key: string, yuan: number): Offer {
    if (this.left(key) <= -GRACE) return offer
    return {
      title: offer.title,
      yuan: offer.yuan - yuan,
      isOver: () => this.#ends.get(key) === 0,
      deliver: (...payment) => {
        this.spend(key)
        offer.deliver(...payment)
      },
    }
  }
}

export const coupons = perWorld((world) => new Coupons(world))
