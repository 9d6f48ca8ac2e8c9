import type { ChatGiftBean } from '~/im/messageTypes/giftMessage'
import type { ChatInviteBean } from '~/im/messageTypes/inviteMessages'
import type { ChatMessage } from '~/im/models/ChatMessage'

/**
 * The actions that follow a tap on a message. One object serves the whole list, and stays the same for as long as the
 * page lives: with a new one all rows would be drawn again.
 */
export interface MessageActions {
  /** The record of a call was tapped: calls again. */
  onBubbleTap(message: ChatMessage): void
  onPeerAvatarTap(): void
  onOwnAvatarTap(): void
  /** The mark beside a message that could not be sent was tapped. */
  onResendTap(message: ChatMessage): void
  /** The button "回赠" on a gift was tapped. */
  onGiftTap(gift: ChatGiftBean): void
  /** A link in a tip or in a system notice was tapped. */
  onTipsTap(touchType: string, touchValue: string): void
  onInviteTap(invite: ChatInviteBean): void
  onQuoteTap(message: ChatMessage): void
  /** A voice was tapped. `url` is "" for an AI companion's text that has not been spoken yet. */
  onVoiceTap(message: ChatMessage, url: string): void
  /** A proposed answer was tapped. */
  onSuggestionTap(message: ChatMessage, text: string): void
  /** A text was pressed long, or opened with a key. `bubble` is its place on the screen. */
  onTextLongPress(text: string, bubble: DOMRect, isByKey: boolean): void
}

/** The page's actions, and those that the list runs by itself. */
export interface RowActions extends MessageActions {
  /** A dice or a finger guess has shown its result and rolls no more. */
  onAnimationPlayed(message: ChatMessage): void
  /** A picture has loaded whose message does not tell its size. */
  onPictureMeasured(message: ChatMessage, width: number, height: number): void
}

/** The props of a message's view, the same for all types. */
export interface MessageViewProps {
  readonly message: ChatMessage
  readonly actions: RowActions
}
