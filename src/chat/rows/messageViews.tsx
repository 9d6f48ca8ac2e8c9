import type { ComponentType } from 'react'
import type { MessageTypeName } from '~/im/messageTypes/messageTypes'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { AiReplySuggestions } from './AiReplySuggestions'
import { AnimatedEmojiView } from './AnimatedEmojiView'
import { isEmojiOnly } from './bubbleLook'
import { CallRecordBubble } from './CallRecordBubble'
import { GiftBubble } from './GiftBubble'
import { InviteView } from './InviteView'
import type { MessageViewProps, RowActions } from './MessageActions'
import { TipLine, WordsLine } from './NoticeLines'
import { MemeBubble, PictureBubble } from './PictureBubble'
import { PostCard } from './PostCard'
import { TextBubble } from './TextBubble'
import { VoiceBubble, voiceUrl } from './VoiceBubble'

/** The view of a type of message. The type's `place` says whether it stands in a bubble. */
interface MessageView {
  readonly View: ComponentType<MessageViewProps>
  /** Whether the message is drawn without the bubble's frame. */
  isFrameless?(message: ChatMessage): boolean
  /** Answers a tap on the whole bubble. */
  onTap?(message: ChatMessage, actions: RowActions): void
}

const frameless = () => true
const playVoice: MessageView['onTap'] = (message, actions) => {
  const voice = contentOf(message, 'Audio', 'AIVoiceText')
  if (voice) actions.onVoiceTap(message, voiceUrl(voice))
}

const messageViews: { readonly [Name in MessageTypeName]?: MessageView } = {
  Text: { View: TextBubble, isFrameless: isEmojiOnly },
  Pic: { View: PictureBubble, isFrameless: frameless },
  Audio: { View: VoiceBubble, onTap: playVoice },
  AIVoiceText: { View: VoiceBubble, onTap: playVoice },
  Gift: { View: GiftBubble },
  Expression_Animation: { View: AnimatedEmojiView, isFrameless: frameless },
  Expression_Image: { View: MemeBubble, isFrameless: frameless },
  PhoneRecord: { View: CallRecordBubble, onTap: (message, actions) => actions.onBubbleTap(message) },
  MessageInvite: { View: InviteView },
  SystemMessage: { View: TipLine },
  IntimateAttention: { View: WordsLine },
  RedPacket: { View: WordsLine },
  RecallMessage: { View: WordsLine },
  AIChatTips: { View: AiReplySuggestions },
  Dynamic: { View: PostCard },
}

/** The view of a type. Types without a row in the table are shown by their text or their summary. */
export const messageViewOf = (type: string): MessageView =>
  (Object.hasOwn(messageViews, type) && messageViews[type as MessageTypeName]) || { View: TextBubble }
