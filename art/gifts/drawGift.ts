import { image } from '../people/svg'
import { dreams } from './dreams'
import { sweets } from './sweets'
import { treasures } from './treasures'

const pictures = { ...sweets, ...treasures, ...dreams }
export type GiftPicture = keyof typeof pictures

export const isGiftPicture = (name: string): name is GiftPicture => Object.hasOwn(pictures, name)

/** The shapes of a gift without the SVG around them, so that an effect can move them. */
export const giftShapes = (name: GiftPicture): string => pictures[name]()

export const drawGift = (name: GiftPicture): string => image(120, 120, giftShapes(name))
