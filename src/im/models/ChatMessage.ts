import type { Json } from '~/core/json'
import type { ImMessage, ImSentStatus } from '~/platform/im'
import type { ContentOf } from '../messageTypes/messageTypes'
import { ChatBusinessInfo } from './ChatBusinessInfo'
import { type MsgStyle, TotalUserInfo } from './ChatUser'

/** Types that the app does not know carry a text. */
export type ChatContent = ContentOf[keyof ContentOf] | Json

/** Where a message stands: the peer's side, the own side, a notice line, a card. */
export const DISPLAY = { peer: 1, own: 2, notice: 3, card: 4 } as const
type DisplayKind = (typeof DISPLAY)[keyof typeof DISPLAY]

/** The stage at which sending failed, and from which it goes on. */
export type FailType = 'UPLOAD' | 'WEB' | 'IM'

/** A chat message as the app shows it. A change makes a new one; `localId` stays for life. */
export interface ChatMessage {
  readonly localId: string
  readonly type: string
  readonly content: ChatContent
  readonly displayKind: DisplayKind
  readonly userInfo: TotalUserInfo
  readonly business: ChatBusinessInfo
  readonly bubbleStyle: MsgStyle | null
  /** One line for lists and notices. */
  readonly summary: string
  /** None while the message is only on this page. */
  readonly sdkMessage: ImMessage | null
  readonly status: ImSentStatus | null
  readonly failType: string | null
  /** A time label stands above it. */
  readonly showTime: boolean
  /** From a paid message of the peer to the own next reply; 0 while unanswered. */
  readonly replyDelayMs: number
  /** From a paid own message to the peer's next reply; 0 while unanswered. */
  readonly peerReplyDelayMs: number
}

type Given = Pick<ChatMessage, 'type' | 'content' | 'displayKind'> & Partial<ChatMessage>

export function makeChatMessage(given: Given): ChatMessage {
  return {
    userInfo: TotalUserInfo.missing,
    business: ChatBusinessInfo.missing,
    bubbleStyle: null,
    summary: '',
    sdkMessage: null,
    status: null,
    failType: null,
    showTime: false,
    replyDelayMs: 0,
    peerReplyDelayMs: 0,
    ...given,
    localId: given.localId ?? newLocalId(),
  }
}

let lastLocalId = 0

/** Microseconds since the epoch, counted on where several are made at once. */
export function newLocalId(): string {
  lastLocalId = Math.max(Date.now() * 1000, lastLocalId + 1)
  return String(lastLocalId)
}

/** Tells the message from all others, however often it is read. */
export const messageKey = ({ sdkMessage, localId }: ChatMessage): string => sdkMessage?.uid || localId

/** The message with another status, which its stored form takes over too. */
export function withStatus(message: ChatMessage, status: ImSentStatus): ChatMessage {
  if (message.sdkMessage) message.sdkMessage.sentStatus = status
  return { ...message, status }
}

/** The record in a message of one of the given types; none for other types, and where it was unreadable. */
export function contentOf<T extends Exclude<keyof ContentOf, 'Text' | 'ErrorMessage'>>(
  message: Pick<ChatMessage, 'type' | 'content'>,
  ...types: T[]
): ContentOf[T] | null {
  const fits = (types as string[]).includes(message.type) && typeof message.content === 'object'
  return fits ? (message.content as ContentOf[T] | null) : null
}
