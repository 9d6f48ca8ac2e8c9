import type { Json } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import type { ContentOf } from '../messageTypes/messageTypes'
import { ChatBusinessInfo } from './ChatBusinessInfo'
import { type MsgStyle, TotalUserInfo } from './ChatUser'

/** Types that the app does not know carry a text. */
export type ChatContent = ContentOf[keyof ContentOf] | Json

/** Where a message stands: the peer's side, the own side, a notice line, a card. */
export const DISPLAY = { peer: 1, own: 2, notice: 3, card: 4 } as const
type DisplayKind = (typeof DISPLAY)[keyof typeof DISPLAY]

/** What a message that was not sent still needs: its file uploaded, the service's word, or only to be sent. */
export type FailType = 'UPLOAD' | 'WEB' | 'IM'

/** A chat message as the app shows it: what its row in the store says, which `changeMessage` changes. */
export interface ChatMessage {
  /** The message's id for life, on all devices. */
  readonly localId: string
  readonly type: string
  readonly content: ChatContent
  readonly displayKind: DisplayKind
  readonly userInfo: TotalUserInfo
  readonly business: ChatBusinessInfo
  readonly bubbleStyle: MsgStyle | null
  /** A line for lists and notices. */
  readonly summary: string
  /** The message's row in the store. */
  readonly sdkMessage: ImMessage
  /** Null for a message that was sent or is on its way. */
  readonly failType: FailType | null
  /** A time label stands above it. */
  readonly showTime: boolean
  /** From a paid message of the peer to the own next reply; 0 while unanswered. */
  readonly replyDelayMs: number
  /** From a paid own message to the peer's next reply; 0 while unanswered. */
  readonly peerReplyDelayMs: number
}

type Given = Pick<ChatMessage, 'type' | 'content' | 'displayKind' | 'sdkMessage'> & Partial<ChatMessage>

export function makeChatMessage(given: Given): ChatMessage {
  return {
    localId: given.sdkMessage.uid,
    userInfo: TotalUserInfo.missing,
    business: ChatBusinessInfo.missing,
    bubbleStyle: null,
    summary: '',
    failType: null,
    showTime: false,
    replyDelayMs: 0,
    peerReplyDelayMs: 0,
    ...given,
  }
}

/** The record in a message of one of the given types; none for other types, and where it was unreadable. */
export function contentOf<T extends Exclude<keyof ContentOf, 'Text' | 'ErrorMessage'>>(
  message: Pick<ChatMessage, 'type' | 'content'>,
  ...types: T[]
): ContentOf[T] | null {
  const fits = (types as string[]).includes(message.type) && typeof message.content === 'object'
  return fits ? (message.content as ContentOf[T] | null) : null
}
