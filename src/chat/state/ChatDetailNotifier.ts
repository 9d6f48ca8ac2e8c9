import { Notifier } from '~/core/Notifier'
import type { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage } from '~/im/models/ChatMessage'
import type { ExpressionAnimationBean } from '~/im/models/contents'
import { isAiRobotUserId } from '~/im/userIds'
import { type ChatDetailState, type ChatEffect, emptyChat } from './ChatDetailState'
import { EffectQueue } from './EffectQueue'

const missing = (): never => {
  throw new Error('Not built yet')
}

/**
 * One private chat: its messages, what the service says about it, and all sending. It lives while a view
 * watches it or something is still being sent, at most until the logout.
 */
export class ChatDetailNotifier extends Notifier<ChatDetailState> {
  /** What the page does once each: dialogs, sheets, animations. */
  readonly effects = new EffectQueue<ChatEffect>()

  constructor(readonly targetId: string) {
    super(emptyChat)
  }

  /** The peer's number, 0 when the id is none. */
  get targetIdNumber(): number {
    return Number.parseInt(this.targetId, 10) || 0
  }
  /** The peer is an AI companion. */
  get isAiTarget(): boolean {
    return isAiRobotUserId(this.targetId)
  }

  /** Reads an older page, unless one is being read or there is none. The view calls it at the oldest end. */
  loadHistoryMessages(): Promise<void> {
    return missing()
  }

  /** Puts a message into the list: in place of the one with its `localId`, else at the end. */
  upsertMessage(_message: ChatMessage): void {
    missing()
  }
  /** Changes one message, wherever it stands; nothing happens when it is gone. */
  changeMessage(_localId: string, _change: (message: ChatMessage) => ChatMessage): void {
    missing()
  }
  /** The voice message has been played; its mark goes. */
  markListened(_message: ChatMessage): void {
    missing()
  }
  removeAiChatTips(): void {
    missing()
  }
  markConversationRead(): Promise<void> {
    return missing()
  }
  setPendingQuote(_quote: ChatQuoteInfo | null): void {
    missing()
  }
  hideLevelUpBanner(): void {
    missing()
  }

  // Sending. The message stands in the list when these return; false when it could not be taken, and then
  // the input keeps it. Progress and failure show on the message.

  /** The text of the input, or of a quick reply. */
  sendChatText(_text: string, _replyId?: number): boolean {
    return missing()
  }
  sendPicture(_localPath: string, _width: number, _height: number): boolean {
    return missing()
  }
  sendVoice(_localPath: string, _seconds: number): boolean {
    return missing()
  }
  /** An animated emoji; dice and finger guess get their result here. */
  sendAnimatedEmoji(_emoji: ExpressionAnimationBean): boolean {
    return missing()
  }
  /** Sends a failed message again, from the stage at which it failed. */
  resendMessage(_message: ChatMessage): void {
    missing()
  }
}
