import type { MessageDetailModel } from '../models/MessageDetailModel'

/** The pictures beside the bubbles; empty until the service has told them. */
export interface ChatPeople {
  readonly ownHeadPic: string
  readonly peerHeadPic: string
  readonly ownCpBadge: string
  readonly peerCpBadge: string
}

export function chatPeople(detail: MessageDetailModel | null): ChatPeople {
  return {
    ownHeadPic: detail?.user.headPic ?? '',
    peerHeadPic: detail?.friendUser.headPic ?? '',
    ownCpBadge: detail?.user.cpIcon ?? '',
    peerCpBadge: detail?.friendUser.cpIcon ?? '',
  }
}
