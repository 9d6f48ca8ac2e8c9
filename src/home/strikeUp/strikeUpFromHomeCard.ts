import { openChat } from '~/chat/public'
import { ChatUser } from '~/im/models/ChatUser'
import { say } from '~/ui/feedback/say'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { dismissHomeChatGuide } from '../info/homeChatGuide'
import { type HomeUserCard, isCompanion } from '../lists/HomeUserCard'
import { handleStrikeUpError } from './handleStrikeUpError'
import { lastStruckUpUserProvider } from './lastStruckUpUser'
import { payAndGreet } from './payAndGreet'

/**
 * Does what a card's greeting button says: greets the person, or opens the chat with somebody who has been greeted.
 * `signal` is the page's.
 */
export async function strikeUpFromHomeCard(card: HomeUserCard, signal: AbortSignal): Promise<void> {
  if (card.greeted || isCompanion(card)) {
    void openChat(String(card.userId), { nickname: card.nickname })
    return
  }
  void dismissHomeChatGuide()
  const { here } = layers
  try {
    const result = await payAndGreet(receiverOf(card))
    if (result.outcome === 'done') {
      const { userId, nickname, headPic } = card
      lastStruckUpUserProvider().set({ userId, nickname, headPic })
      say(`您已搭讪 ${nickname}`)
    } else if (result.outcome === 'failed' && !signal.aborted) showToast(result.message || '搭讪失败')
  } catch (error) {
    if (!signal.aborted) handleStrikeUpError(error, '搭讪失败', !here.aborted)
  }
}

const receiverOf = (card: HomeUserCard): ChatUser =>
  ChatUser.make({
    userId: card.userId,
    nickname: card.nickname,
    headPic: card.headPic,
    age: card.age,
    sex: card.sex,
    nickColor: card.nickColor ?? '',
    vip: card.vip ?? false,
    onlineStatus: card.onlineStatus ?? '',
  })
