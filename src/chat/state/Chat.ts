import type { ImMessageSender } from '~/im/send/ImMessageSender'
import type { ChatDetailState, ChatEffect } from './ChatDetailState'
import type { EffectQueue } from './EffectQueue'

/** An open chat, as its sending and its notices use it. */
export interface Chat {
  readonly targetId: string
  /** The peer's number, 0 when the id is none. */
  readonly targetIdNumber: number
  /** The peer is an AI companion. */
  readonly isAiTarget: boolean
  readonly state: ChatDetailState
  readonly sender: ImMessageSender
  /** What the page does once each: dialogs, sheets, animations. */
  readonly effects: EffectQueue<ChatEffect>
  /** Ends with the chat: never while something is being sent, but for a logout. */
  readonly signal: AbortSignal
  removeAiChatTips(): void
}
