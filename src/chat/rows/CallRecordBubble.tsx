import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { Asset } from '~/ui/pictures/Asset'
import { bubbleTextColor, hasWhiteIcon, isOwn } from './bubbleLook'
import { callRecordText } from './callRecordText'
import css from './contents.module.css'

const icons = {
  video: ['icon_video_call_other', 'icon_video_call_mine_white'],
  voice: ['icon_phone_voice', 'icon_phone_voice_white'],
} as const

export function CallRecordBubble({ message }: { message: ChatMessage }) {
  const record = contentOf(message, 'PhoneRecord')
  if (!record) return null
  const own = isOwn(message)
  const icon = icons[record.callType === 'Video' ? 'video' : 'voice'][hasWhiteIcon(message) ? 1 : 0]
  return (
    <span className={css.call} data-own={own} style={{ color: bubbleTextColor(message) }}>
      <Asset name={`assets/images/message/${icon}.png`} width={20} height={20} fit="contain" />
      {callRecordText(record, own)}
    </span>
  )
}
