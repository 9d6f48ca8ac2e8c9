import type { World } from '../../world'
import { coinOffer } from './coinPacks'

/** Something for money. */
export interface Offer {
  /** In the user's words: "300金币". */
  readonly title: string
  readonly yuan: number
  /** Gives it to the user. */
  deliver(world: World, userId: number, payType: string): void
}

/** Whoever sells something adds how to find it by the "tplId" that the app orders. */
const shelves: readonly ((tplId: number) => Offer | null)[] = [coinOffer]

export function findOffer(tplId: number): Offer | null {
  for (const shelf of shelves) {
    const offer = shelf(tplId)
    if (offer) return offer
  }
  return null
}
