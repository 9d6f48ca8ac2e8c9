import { KeptList } from '~/core/KeptList'
import type { ImMessage } from '~/platform/im'
import { imManager } from '../connection/IMManager'
import { parseImMessage } from '../decode/parseImMessage'
import { eventBus } from '../events/eventBus'
import { myUserId } from '../userIds'

/** Messages that the history may not have yet. */
const kept = new KeptList('messages_to_insert', '本地消息保存失败')

/**
 * Stores a message that exists on this device alone, such as the record of a call. A page that is closed in the next
 * moment has no time for the history, so the message is kept beside it until it is stored.
 */
export async function insertSurely(message: ImMessage): Promise<ImMessage | null> {
  void kept.add({ id: message.uid, from: myUserId(), message })
  const stored = await imManager.insertMessage(message)
  if (stored) void kept.remove(message.uid)
  return stored
}

/** Stores what a closed page of the logged-in user has left. */
export async function insertLeftMessages(): Promise<void> {
  for (const { from, message } of kept.entries) {
    const stored = from === myUserId() && (await insertSurely(message as unknown as ImMessage))
    if (stored) eventBus.publish('messageSend', parseImMessage(stored))
  }
}
