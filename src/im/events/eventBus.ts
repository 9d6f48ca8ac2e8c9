import { EventBus } from '~/core/EventBus'
import type { ImConversationChange, ImMessage, ImMessageChange, ImMessageId } from '~/platform/im'
import type { ChatMessage } from '../models/ChatMessage'
import type { ProcessedTpl } from '../models/TplBean'

/** The app's own events about messages; the service's events are in `serverEvents`. */
interface Events {
  privateMessage: ChatMessage
  chatRoomMessage: ChatMessage
  /** A message of the user, or one that only this device has, is in the store. */
  messageSend: ChatMessage
  /** A stored message has changed; see `changeMessage`. */
  messageChanged: { readonly target: ImMessageId; readonly change: ImMessageChange }
  /** A conversation was deleted, or another window has changed it or deleted messages of it. */
  conversationChanged: ImConversationChange
  /** The service has sent a styled text for the page that is open. */
  publicTextMessage: ProcessedTpl
  recallMessage: ImMessage
}

export const eventBus = new EventBus<Events>()
