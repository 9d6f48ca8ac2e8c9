import type { ReactNode } from 'react'
import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './ToolBar.module.css'

interface Props {
  /** Whether the peer is an AI companion. */
  isAi: boolean
  onPicture: () => void
  onFriendSpace: () => void
  onAiChatPay: () => void
  onGift: () => void
  onCall: () => void
}

/** The buttons below the text field: pictures, gifts, calls and more. */
export function ToolBar({ isAi, onPicture, onFriendSpace, onAiChatPay, onGift, onCall }: Props) {
  return (
    <div className={css.bar}>
      <Tool label="发图片" icon={picture('message/icon_pic')} onTap={onPicture} />
      {isAi ? (
        <Tool label="畅聊卡" icon={picture('ai/icon_ai_chat_card')} onTap={onAiChatPay} />
      ) : (
        <Tool label="好友空间" icon={picture('message/icon_quick_reply')} onTap={onFriendSpace} />
      )}
      <Tool
        label="送礼物"
        icon={<LottieView name="assets/json/ani_chat_gift.json" width={32} height={32} />}
        onTap={onGift}
      />
      <Tool label={isAi ? '通话' : '视频通话'} icon={picture('message/icon_video_call')} onTap={onCall} />
    </div>
  )
}

const picture = (name: string) => (
  <Asset
    name={`assets/images/${name}.png`}
    width={32}
    height={32}
    fallback={<Icon name="image" size={32} color="var(--color-text-faint)" />}
  />
)

function Tool({ label, icon, onTap }: { label: string; icon: ReactNode; onTap: () => void }) {
  return (
    <button type="button" className={css.tool} onClick={onTap}>
      {icon}
      {label}
    </button>
  )
}
