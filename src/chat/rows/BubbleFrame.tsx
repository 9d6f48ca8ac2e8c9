import type { ReactNode } from 'react'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { normalizeCdnUrl } from '~/net/cdn'
import css from './BubbleFrame.module.css'
import { isOwn } from './bubbleLook'

/** The address of the frame that the sender has chosen; "" for the usual one. */
export function chosenFrame(message: ChatMessage): string {
  const base = message.bubbleStyle?.bg.trim()
  return base ? normalizeCdnUrl(`${base}_${isOwn(message) ? 'right' : 'left'}.png`) : ''
}

interface Props {
  message: ChatMessage
  /** The address of the chosen frame once it has loaded; null before. */
  picture: string | null
  children: ReactNode
}

/** The frame of a message: a picture that is stretched to its size. */
export function BubbleFrame({ message, picture, children }: Props) {
  const own = isOwn(message)
  const usual = !own ? css.peer : message.type === 'RedPacketRainInvite' ? css.ownWhite : css.own
  return (
    <div
      className={`${css.frame} ${usual}`}
      style={
        picture
          ? { borderImageSource: `url(${JSON.stringify(picture)})`, backgroundColor: 'transparent' }
          : undefined
      }
    >
      {children}
    </div>
  )
}
