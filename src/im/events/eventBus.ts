import { EventBus } from '~/core/EventBus'
import type { ImConversationChange, ImMessage, ImMessageChange, ImMessageId } from '~/platform/im'
import type { ChatMessage } from '../models/ChatMessage'
import type { ProcessedTpl } from '../models/TplBean'

/** What the app itself tells of its messages; the service's own events are in `serverEvents`. */
interface Events {
  privateMessage: ChatMessage
  chatRoomMessage: ChatMessage
  /** An own message, or one that only this device has, is in the store. */
  messageSend: ChatMessage
  /** Something about a stored message is different now; see `changeMessage`. */
  messageChanged: { readonly target: ImMessageId; readonly change: ImMessageChange }
  /** Another window has changed a conversation, or deleted messages of it. */
  conversationChanged: ImConversationChange
  /** A styled text of the service for the page that is open. */
  publicTextMessage: ProcessedTpl
  recallMessage: ImMessage
}

export const eventBus = new EventBus<Events>()
