import { type ReactNode, useRef } from 'react'
import { useLoadedPicture } from '~/ui/pictures/useLoadedPicture'
import { useLongPress } from '~/ui/useLongPress'
import css from './Bubble.module.css'
import { BubbleFrame, chosenFrame } from './BubbleFrame'
import type { MessageViewProps } from './MessageActions'
import { messageViewOf } from './messageViews'

/** The content of a message in its frame, with the actions for taps and long presses. */
export function Bubble({ message, actions }: MessageViewProps) {
  const { View, isFrameless, onTap } = messageViewOf(message.type)
  const isFramed = !isFrameless?.(message)
  const picture = useLoadedPicture(isFramed ? chosenFrame(message) : '')
  // The colours of a chosen picture can be read only on it. Until it has loaded the usual colours are used.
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
    <LongPress onPress={(area, isByKey) => actions.onTextLongPress(text, area, isByKey)}>{bubble}</LongPress>
  ) : (
    bubble
  )
}

interface LongPressProps {
  onPress: (area: DOMRect, isByKey: boolean) => void
  children: ReactNode
}

function LongPress({ onPress, children }: LongPressProps) {
  const box = useRef<HTMLDivElement>(null)
  const open = (isByKey: boolean) => box.current && onPress(box.current.getBoundingClientRect(), isByKey)
  const press = useLongPress(open)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: as a button it would no longer be a text to read
    <div
      ref={box}
      className={css.touch}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: keys open its menu
      tabIndex={0}
      {...press}
      onKeyDown={(event) => {
        if (event.key !== 'Enter') return
        // Without this the same press of Enter would also choose the first entry of the menu.
        event.preventDefault()
        if (!event.repeat) open(true)
      }}
    >
      {children}
    </div>
  )
}
