import type { ChatVoiceBean } from '~/im/messageTypes/mediaMessages'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { normalizeCdnUrl } from '~/net/cdn'
import { bubbleSpokenColor, bubbleTextColor, hasWhiteIcon, isOwn } from './bubbleLook'
import css from './contents.module.css'
import { VoicePlayIcon } from './VoicePlayIcon'

export function voiceUrl({ remoteUrl, localUrl }: ChatVoiceBean): string {
  return remoteUrl ? normalizeCdnUrl(remoteUrl) : localUrl
}

/** The additional width of a voice message's bubble, which grows with its length up to 36 seconds. */
export const voiceSpacer = (seconds: number): number => Math.min(Math.max((seconds * 200) / 60, 0), 120)

/** A voice message, and the words of an AI companion that go with it. */
export function VoiceBubble({ message }: { message: ChatMessage }) {
  const voice = contentOf(message, 'Audio', 'AIVoiceText')
  if (!voice) return null
  const own = isOwn(message)
  const words = message.type === 'AIVoiceText' ? voice.content : ''
  return (
    <div className={css.voice} data-own={own} style={{ color: bubbleTextColor(message) }}>
      <span className={css.voiceRow}>
        <VoicePlayIcon id={message.localId} url={voiceUrl(voice)} own={own} white={hasWhiteIcon(message)} />
        <span>{voice.duration}″</span>
        <i style={{ width: voiceSpacer(voice.duration) }} />
      </span>
      {words && (
        <span className={css.spoken} style={{ color: bubbleSpokenColor(message) }}>
          {words}
        </span>
      )}
    </div>
  )
}
