import { normalizeGender } from '~/core/gender'
import { GiftPicture } from '~/gift/GiftPicture'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { bubbleSecondaryColor, bubbleTextColor, isOwn } from './bubbleLook'
import css from './contents.module.css'
import type { MessageViewProps } from './MessageActions'

export function GiftBubble({ message, actions }: MessageViewProps) {
  const gift = contentOf(message, 'Gift')
  if (!gift) return null
  return (
    <div className={css.gift}>
      <GiftPicture url={gift.giftPic} width={50} height={50} className={isOwn(message) ? css.onLight : ''} />
      <div className={css.giftWords}>
        <p className={css.giftTitle} style={{ color: bubbleTextColor(message) }}>
          {isOwn(message) ? '送出礼物' : '收到礼物'}
        </p>
        <p className={css.giftName} style={{ color: bubbleSecondaryColor(message) }}>
          {gift.giftName}x{gift.count}
        </p>
      </div>
      {canReturnGift(message) && (
        <button type="button" className={css.returnGift} onClick={() => actions.onGiftTap(gift)}>
          回赠
        </button>
      )}
    </div>
  )
}

/** Whether the gift can be returned, which is possible between a man and a woman. */
export function canReturnGift(message: ChatMessage): boolean {
  const { sender, receiver } = message.userInfo
  const [giver, taker] = [normalizeGender(sender.sex), normalizeGender(receiver.sex)]
  const known = [giver, taker].every((sex) => sex !== '' && sex !== 'Unknow')
  return !isOwn(message) && known && giver !== taker
}
