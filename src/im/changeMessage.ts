import type { ImMessageChange } from '~/platform/im'
import { withChange } from '~/platform/imMessages'
import { imManager } from './connection/IMManager'
import { parseImMessage } from './decode/parseImMessage'
import { eventBus } from './events/eventBus'
import type { ChatMessage } from './models/ChatMessage'

/**
 * Changes a message in the store, in the lists that show it and in the other windows. Gives the changed message.
 * `whenStored` runs once the store has the change, and never when the store fails.
 */
export function changeMessage(
  { sdkMessage }: ChatMessage,
  change: ImMessageChange,
  whenStored?: () => void,
): ChatMessage {
  void imManager.changeMessage(sdkMessage, change).then((isStored) => isStored && whenStored?.())
  eventBus.publish('messageChanged', { target: sdkMessage, change })
  return parseImMessage(withChange(sdkMessage, change))
}
