import { startCallWithPriceSheet } from '~/call/public'
import { genderKey } from '~/core/gender'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'

/** Begins a call with the peer: shows the prices, and the choice between voice and video. */
export function startPeerCall(chat: ChatDetailNotifier, nickname = ''): void {
  const peer = chat.state.detail?.friendUser
  const userId = peer?.userId || chat.targetIdNumber
  if (!userId) return
  void startCallWithPriceSheet({
    userId,
    source: 'Chat',
    media: 'All',
    nickname: peer?.nickname || nickname || '用户',
    headPic: peer?.headPic ?? '',
    sex: genderKey(peer?.sex ?? ''),
  })
}
