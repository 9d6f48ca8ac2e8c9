import type { Call } from '../../call'
import type { World } from '../../world'
import { chatCardOffer } from '../companions/chatCards'
import { vipOffer } from '../vip/plans'
import { coinOffer } from './coinPacks'

/** Something for money. */
export interface Offer {
  /** In the user's words: "300金币". */
  readonly title: string
  readonly yuan: number
  /** Nobody can pay for it any more at this price. */
  isOver?(): boolean
  /** Gives it to the user. */
  deliver(world: World, userId: number, payType: string): void
}

/** Whoever sells something adds how to find it by the "tplId" that the app orders; prices may depend on the user. */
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
