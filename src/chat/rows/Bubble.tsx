import { type ReactNode, useRef } from 'react'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { useLongPress } from '~/ui/useLongPress'
import { AnimatedEmojiView } from './AnimatedEmojiView'
import css from './Bubble.module.css'
import { BubbleFrame } from './BubbleFrame'
import { hasBubbleBackground, isOwn } from './bubbleLook'
import { CallRecordBubble } from './CallRecordBubble'
import { GiftBubble } from './GiftBubble'
import { InviteCard } from './InviteCard'
import type { RowActions } from './MessageActions'
import { MemeBubble, PictureBubble } from './PictureBubble'
import { TextBubble } from './TextBubble'
import { VoiceBubble, voiceUrl } from './VoiceBubble'

interface Props {
  message: ChatMessage
  actions: RowActions
}

/** What a message says, in its frame, and ready to be touched. */
export function Bubble({ message, actions }: Props) {
  const content = <Content message={message} actions={actions} />
  const bubble = hasBubbleBackground(message) ? (
    <BubbleFrame message={message}>{content}</BubbleFrame>
  ) : (
    content
  )

  const voice = contentOf(message, 'Audio', 'AIVoiceText')
  if (voice) return <Touch onTap={() => actions.onVoiceTap(message, voiceUrl(voice))}>{bubble}</Touch>
  if (message.type === 'PhoneRecord')
    return <Touch onTap={() => actions.onBubbleTap(message)}>{bubble}</Touch>
  if (message.type === 'Text' && typeof message.content === 'string' && message.content !== '') {
    const text = message.content
    return <LongPress onPress={(area) => actions.onTextLongPress(text, area)}>{bubble}</LongPress>
  }
  return bubble
}

function Content({ message, actions }: Props) {
  switch (message.type) {
    case 'Pic':
      return <PictureBubble message={message} onMeasured={actions.onPictureMeasured} />
    case 'Audio':
    case 'AIVoiceText':
      return <VoiceBubble message={message} />
    case 'Gift':
      return <GiftBubble message={message} onGiftTap={actions.onGiftTap} />
    case 'Expression_Animation':
      return <AnimatedEmojiView message={message} onPlayed={actions.onAnimationPlayed} />
    case 'Expression_Image':
      return <MemeBubble message={message} />
    case 'PhoneRecord':
      return <CallRecordBubble message={message} />
    case 'MessageInvite':
      return isOwn(message) ? (
        <TextBubble message={message} />
      ) : (
        <InviteCard message={message} onTap={actions.onInviteTap} />
      )
    default:
      return <TextBubble message={message} />
  }
}

function Touch({ onTap, children }: { onTap: () => void; children: ReactNode }) {
  return (
    <button type="button" className={css.touch} onClick={onTap}>
      {children}
    </button>
  )
}

function LongPress({ onPress, children }: { onPress: (area: DOMRect) => void; children: ReactNode }) {
  const box = useRef<HTMLDivElement>(null)
  const press = useLongPress(() => box.current && onPress(box.current.getBoundingClientRect()))
  return (
    <div ref={box} className={css.touch} {...press}>
      {children}
    </div>
  )
}
