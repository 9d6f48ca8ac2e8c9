import { type ReactNode, useRef } from 'react'
import { useLoadedPicture } from '~/ui/pictures/useLoadedPicture'
import { useLongPress } from '~/ui/useLongPress'
import css from './Bubble.module.css'
import { BubbleFrame, chosenFrame } from './BubbleFrame'
import type { MessageViewProps } from './MessageActions'
import { messageViewOf } from './messageViews'

/** What a message says, in its frame, and ready to be touched. */
export function Bubble({ message, actions }: MessageViewProps) {
  const { View, isFrameless, onTap } = messageViewOf(message.type)
  const isFramed = !isFrameless?.(message)
  const picture = useLoadedPicture(isFramed ? chosenFrame(message) : '')
  // The colours that go with a chosen picture can be read on it only: until it has loaded they are the usual ones.
  const readable = picture || !message.bubbleStyle ? message : { ...message, bubbleStyle: null }
  const content = <View message={readable} actions={actions} />
  const bubble = isFramed ? (
    <BubbleFrame message={message} picture={picture}>
      {content}
    </BubbleFrame>
  ) : (
    content
  )
  if (onTap) {
    return (
      <button type="button" className={css.touch} onClick={() => onTap(message, actions)}>
        {bubble}
      </button>
    )
  }
  const text = message.type === 'Text' && typeof message.content === 'string' ? message.content : ''
  return text ? (
    <LongPress onPress={(area) => actions.onTextLongPress(text, area)}>{bubble}</LongPress>
  ) : (
    bubble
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
