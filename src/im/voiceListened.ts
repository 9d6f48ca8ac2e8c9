import { KeyValueStore } from '~/core/KeyValueStore'

const key = (messageId: number) => `voice_listened:${messageId}`

export function isVoiceListened(messageId: number): boolean {
  return messageId >= 1 && KeyValueStore.current.read(key(messageId)) === true
}

export async function markVoiceListened(messageId: number): Promise<void> {
  if (messageId >= 1) await KeyValueStore.current.write(key(messageId), true)
}
