import type { ChatMessage } from '~/im/models/ChatMessage'
import type { ImMessageSender } from '~/im/send/ImMessageSender'
import type { ChatDetailState, ChatEffect } from './ChatDetailState'
import type { EffectQueue } from './EffectQueue'

/** The parts of an open chat that its sending and its notices use. */
export interface Chat {
  readonly targetId: string
  /** The peer's number; 0 when the id is no number. */
  readonly targetIdNumber: number
  /** Whether the peer is an AI companion. */
  readonly isAiTarget: boolean
  readonly state: ChatDetailState
  readonly sender: ImMessageSender
  /** Whether a page shows the chat, also below another one. */
  readonly isWatched: boolean
  /** Dialogs, sheets and animations that the page has to show once. */
  readonly effects: EffectQueue<ChatEffect>
  /** Aborts when the chat ends. A chat doesn't end while something is being sent, except by a logout. */
  readonly signal: AbortSignal
  /**
   * Removes what the user could answer a companion, for good: they have answered. What they could answer next stays,
   * which may have come before the service took the answer.
   */
  removeAiChatTips(answer: ChatMessage): void
  /** Puts the times of messages right, in case the service has told its time meanwhile. */
  correctTimes(): void
}
