import type { Json } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import type { ContentOf } from '../messageTypes/messageTypes'
import { ChatBusinessInfo } from './ChatBusinessInfo'
import { type MsgStyle, TotalUserInfo } from './ChatUser'

/** The content of a message; a type that the app does not know holds plain JSON. */
export type ChatContent = ContentOf[keyof ContentOf] | Json

/** The place of a message: the peer's side, the user's side, a notice line, a card. */
export const DISPLAY = { peer: 1, own: 2, notice: 3, card: 4 } as const
type DisplayKind = (typeof DISPLAY)[keyof typeof DISPLAY]

/** What an unsent message still needs: its file uploaded, the service asked, or only to be sent. */
export type FailType = 'UPLOAD' | 'WEB' | 'IM'

/** A chat message as the app shows it. It is read from its row in the store, which `changeMessage` changes. */
export interface ChatMessage {
  /** The message's id, which never changes and is the same on all devices. */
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
  /** The step that an unsent message still needs; null for a message that was sent or is on its way. */
  readonly failType: FailType | null
  /** Whether a time label stands above the message. */
  readonly showTime: boolean
  /** The time from a paid message of the peer to the user's next reply; 0 while unanswered. */
  readonly replyDelayMs: number
  /** The time from a paid message of the user to the peer's next reply; 0 while unanswered. */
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

/** The record in a message of one of the given types; null for other types, and when it was unreadable. */
export function contentOf<T extends Exclude<keyof ContentOf, 'Text' | 'ErrorMessage'>>(
  message: Pick<ChatMessage, 'type' | 'content'>,
  ...types: T[]
): ContentOf[T] | null {
  const fits = (types as string[]).includes(message.type) && typeof message.content === 'object'
  return fits ? (message.content as ContentOf[T] | null) : null
}

/** Whether the user has written a message; not one that the app has sent or inserted in their name. */
export const isWrittenByUser = ({ displayKind, business }: ChatMessage): boolean =>
  displayKind === DISPLAY.own && !business.simulate
