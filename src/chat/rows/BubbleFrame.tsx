import type { ReactNode } from 'react'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { normalizeCdnUrl } from '~/net/cdn'
import { useLoadedPicture } from '~/ui/pictures/useLoadedPicture'
import css from './BubbleFrame.module.css'
import { isOwn } from './bubbleLook'

/** The stretched picture behind a message: the usual one, or one that its sender has chosen. */
export function BubbleFrame({ message, children }: { message: ChatMessage; children: ReactNode }) {
  const own = isOwn(message)
  const base = message.bubbleStyle?.bg.trim()
  const chosen = useLoadedPicture(base ? normalizeCdnUrl(`${base}_${own ? 'right' : 'left'}.png`) : '')
  const usual = !own ? css.peer : message.type === 'RedPacketRainInvite' ? css.ownWhite : css.own
  return (
    <div
      className={`${css.frame} ${usual}`}
      style={
        chosen
          ? { borderImageSource: `url(${JSON.stringify(chosen)})`, backgroundColor: 'transparent' }
          : undefined
      }
    >
      {children}
    </div>
  )
}
