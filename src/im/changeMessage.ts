import type { ImMessageChange } from '~/platform/im'
import { withChange } from '~/platform/imMessages'
import { imManager } from './connection/IMManager'
import { parseImMessage } from './decode/parseImMessage'
import { eventBus } from './events/eventBus'
import type { ChatMessage } from './models/ChatMessage'

/** Changes a message in the store, in the lists that show it and in the other windows. Gives the changed message. */
export function changeMessage({ sdkMessage }: ChatMessage, change: ImMessageChange): ChatMessage {
  void imManager.changeMessage(sdkMessage, change)
  eventBus.publish('messageChanged', { target: sdkMessage, change })
  return parseImMessage(withChange(sdkMessage, change))
}
