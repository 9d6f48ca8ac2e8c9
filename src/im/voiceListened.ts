import { KeyValueStore } from '~/core/KeyValueStore'
import { userIdProvider } from '~/core/session'

/** The messaging service counts the messages of each user anew. */
const key = (messageId: number) => `voice_listened:${userIdProvider.state ?? 0}:${messageId}`

export function isVoiceListened(messageId: number): boolean {
  return messageId >= 1 && KeyValueStore.current.read(key(messageId)) === true
}

export async function markVoiceListened(messageId: number): Promise<void> {
  if (messageId >= 1) await KeyValueStore.current.write(key(messageId), true)
}
