import type { ChatPageActions } from '../ChatPageActions'
import { ChatBannerCarousel } from './ChatBannerCarousel'
import css from './FloatingTips.module.css'
import { GoldExpendBubble } from './GoldExpendBubble'
import { GoldExpendIcon } from './GoldExpendIcon'
import { NextMessageJump } from './NextMessageJump'
import { RedPacketRainEntry } from './RedPacketRainEntry'

/** The tips that float over the end of the messages, and rise with the input when a panel opens below it. */
export function FloatingTips({ page }: { page: ChatPageActions }) {
  const { chat, bubble } = page
  return (
    <div className={css.tips}>
      <RedPacketRainEntry chat={chat} />
      <GoldExpendBubble text={bubble} />
      <GoldExpendIcon chat={chat} onClose={() => bubble.hide()} />
      <ChatBannerCarousel chat={chat} />
      <NextMessageJump targetId={chat.targetId} />
    </div>
  )
}
