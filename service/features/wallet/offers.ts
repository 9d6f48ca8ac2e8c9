import type { Call } from '../../call'
import type { World } from '../../world'
import { chatCardOffer } from '../companions/chatCards'
import { vipOffer } from '../vip/plans'
import { coinOffer } from './coinPacks'

/** Something that is sold for money. */
export interface Offer {
  /** What is sold, in the user's words: "300金币". */
  readonly title: string
  readonly yuan: number
  /** Whether the offer has ended, so that nobody can pay for it any more. */
  isOver?(): boolean
  /** Gives the user what was paid for. */
  deliver(world: World, userId: number, payType: string): void
}

/**
 * Finds an offer by the "tplId" that the app orders; prices may depend on the user. Each feature that sells adds its
 * own function.
 */
const shelves: readonly ((tplId: number, call: Order) => Offer | null)[] = [
  coinOffer,
  vipOffer,
  chatCardOffer,
]

type Order = Pick<Call, 'world' | 'me' | 'body'>

export function findOffer(tplId: number, call: Order): Offer | null {
  for (const shelf of shelves) {
    const offer = shelf(tplId, call)
    if (offer) return offer
  }
  return null
}
