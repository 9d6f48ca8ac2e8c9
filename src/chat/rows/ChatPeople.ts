import { readStoredHeadPic } from '~/core/KeyValueStore'
import { userCache } from '~/im/UserCacheManager'
import type { MessageDetailModel } from '../models/MessageDetailModel'

/** The portraits beside the bubbles. */
export interface ChatPeople {
  readonly ownHeadPic: string
  readonly peerHeadPic: string
  readonly ownCpBadge: string
  readonly peerCpBadge: string
}

/**
 * The portraits of the two people. Until the service has told them, and without a network, those that this device knows
 * are used.
 */
export function chatPeople(detail: MessageDetailModel | null, peerId: string): ChatPeople {
  return {
    ownHeadPic: detail?.user.headPic || readStoredHeadPic() || '',
    peerHeadPic: detail?.friendUser.headPic || userCache().lookup(peerId)?.headPic || '',
    ownCpBadge: detail?.user.cpIcon ?? '',
    peerCpBadge: detail?.friendUser.cpIcon ?? '',
  }
}
