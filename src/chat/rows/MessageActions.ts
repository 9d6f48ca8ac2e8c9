import type { ChatGiftBean } from '~/im/messageTypes/giftMessage'
import type { ChatInviteBean } from '~/im/messageTypes/inviteMessages'
import type { ChatMessage } from '~/im/models/ChatMessage'

/**
 * What the page does when a message is touched. One object for the whole list, the same for as long as the
 * page lives: rows redraw when they get another one.
 */
export interface MessageActions {
  /** A call record: call again. */
  onBubbleTap(message: ChatMessage): void
  onPeerAvatarTap(): void
  onOwnAvatarTap(): void
  /** The mark of a message that could not be sent. */
  onResendTap(message: ChatMessage): void
  /** "回赠" on a gift. */
  onGiftTap(gift: ChatGiftBean): void
  /** A linked piece of a tip or of a system notice. */
  onTipsTap(touchType: string, touchValue: string): void
  onInviteTap(invite: ChatInviteBean): void
  onQuoteTap(message: ChatMessage): void
  /** The address is empty for an AI companion's text that has not been spoken yet. */
  onVoiceTap(message: ChatMessage, url: string): void
  /** A proposed answer. */
  onSuggestionTap(message: ChatMessage, text: string): void
  /** A text was pressed long, or opened with a key. The area is the bubble's place on the screen. */
  onTextLongPress(text: string, bubble: DOMRect, isByKey: boolean): void
}

/** With what the list does by itself. */
export interface RowActions extends MessageActions {
  /** A dice or a finger guess has shown its result and rolls no more. */
  onAnimationPlayed(message: ChatMessage): void
  /** A picture has come whose message does not say how large it is. */
  onPictureMeasured(message: ChatMessage, width: number, height: number): void
}

/** What the view of a message gets, whatever its type. */
export interface MessageViewProps {
  readonly message: ChatMessage
  readonly actions: RowActions
}
