import { memo } from 'react'
import { type ChatMessage, DISPLAY } from '~/im/models/ChatMessage'
import { formatChatTime } from '~/im/views/timeTexts'
import { TimeText } from '~/ui/TimeText'
import { sentTimeOf } from '../state/messageRules'
import { Bubble } from './Bubble'
import { isOwn } from './bubbleLook'
import css from './ChatMessageItem.module.css'
import type { ChatPeople } from './ChatPeople'
import { IncomeLine } from './IncomeLine'
import type { MessageViewProps } from './MessageActions'
import { messageViewOf } from './messageViews'
import { QuoteBar } from './QuoteBar'
import { RowAvatar } from './RowAvatar'
import { SendStatusMark } from './SendStatusMark'
import { TipsLine } from './TipsLine'

interface Props extends MessageViewProps {
  people: ChatPeople
}

/** A row of a chat: a message with its portrait, time and notes. It is drawn anew only when the message is replaced. */
export const ChatMessageItem = memo(function ChatMessageItem({ message, people, actions }: Props) {
  return (
    <>
      {message.showTime && (
        <p className={css.time}>
          <TimeText
            at={(now) => formatChatTime(sentTimeOf(message), { pattern: 'yyyy年MM月dd日 HH:mm', now })}
          />
        </p>
      )}
      <Row message={message} people={people} actions={actions} />
    </>
  )
})

function Row({ message, people, actions }: Props) {
  const { View, isFrameless } = messageViewOf(message.type)
  const view = <View message={message} actions={actions} />
  if (message.displayKind === DISPLAY.card) return view
  if (message.displayKind === DISPLAY.notice) return <div className={css.notice}>{view}</div>
  const own = isOwn(message)
  return (
    <div className={own ? css.own : css.peer}>
      <RowAvatar
        url={own ? people.ownHeadPic : people.peerHeadPic}
        badge={own ? people.ownCpBadge : people.peerCpBadge}
        label={own ? '我的主页' : '对方的主页'}
        onTap={own ? actions.onOwnAvatarTap : actions.onPeerAvatarTap}
      />
      <div className={css.column} data-framed={!isFrameless?.(message)}>
        <div className={css.line}>
          {own && <SendStatusMark message={message} onResendTap={actions.onResendTap} />}
          <Bubble message={message} actions={actions} />
          {!own && isUnheard(message) && <i className={css.unheard} role="img" aria-label="未听" />}
        </div>
        <IncomeLine message={message} onTipsTap={actions.onTipsTap} />
        <TipsLine message={message} onTipsTap={actions.onTipsTap} />
        <QuoteBar message={message} onQuoteTap={actions.onQuoteTap} />
      </div>
    </div>
  )
}

function isUnheard({ type, sdkMessage }: ChatMessage): boolean {
  return type === 'Audio' && !['listened', 'read'].includes(sdkMessage.receivedStatus)
}
