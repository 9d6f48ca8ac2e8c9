import { changeMessage } from '~/im/changeMessage'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { voicePlayer } from '~/media/voice/VoiceMessagePlayer'
import { voiceUrl } from '../rows/VoiceBubble'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'

/** The first received voice message after a played one that has not been heard yet. */
export function findNextReceivedVoiceMessage(
  messages: readonly ChatMessage[],
  playedUrl: string,
): ChatMessage | undefined {
  const played = messages.findIndex((message) => urlOf(message) === playedUrl)
  return played < 0 ? undefined : messages.slice(played + 1).find(isWaiting)
}

/**
 * Plays, pauses or resumes a voice message. It counts as heard once it sounds: one that is lost on a bad line keeps its
 * sign.
 */
export async function playVoice(message: ChatMessage, url: string): Promise<void> {
  if (await voicePlayer.togglePlay(url)) changeMessage(message, { receivedStatus: 'listened' })
}

/** Plays the next voice message that the user has not heard, after one has ended. */
export function playNextVoice(chat: ChatDetailNotifier, playedUrl: string): void {
  const next = findNextReceivedVoiceMessage(chat.state.messages, playedUrl)
  if (next) void playVoice(next, urlOf(next))
}

function urlOf(message: ChatMessage): string {
  const voice = contentOf(message, 'Audio', 'AIVoiceText')
  return voice ? voiceUrl(voice) : ''
}

function isWaiting(message: ChatMessage): boolean {
  const { sdkMessage } = message
  if (sdkMessage.direction !== 'receive' || urlOf(message) === '') return false
  return sdkMessage.receivedStatus !== 'listened' && sdkMessage.receivedStatus !== 'read'
}
