import { unavailable } from '~/navigation/unbuilt'

export const showGiftPanel: (peerId: string) => Promise<void> = unavailable
/** The same gift in return. */
export const showReturnGift: (peerId: string, giftId: number) => Promise<void> = unavailable
