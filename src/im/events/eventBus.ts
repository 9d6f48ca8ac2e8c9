import { EventBus } from '~/core/EventBus'
import type { ImMessage } from '~/platform/im'
import type { ChatMessage } from '../models/ChatMessage'
import type { ProcessedTpl } from '../models/TplBean'

/** What the app itself tells of its messages; the service's own events are in `serverEvents`. */
interface Events {
  privateMessage: ChatMessage
  chatRoomMessage: ChatMessage
  /** A message was sent, or inserted on this device. */
  messageSend: ChatMessage
  /** A styled text of the service for the page that is open. */
  publicTextMessage: ProcessedTpl
  recallMessage: ImMessage
}

export const eventBus = new EventBus<Events>()
