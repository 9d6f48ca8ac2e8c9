import { currentMainTabProvider } from '~/core/appState'
import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { imManager } from '../connection/IMManager'
import { eventBus } from '../events/eventBus'
import type { ChatMessage } from '../models/ChatMessage'
import { isNoticeConversation } from '../serviceAccounts'
import { isMyImUserId } from '../userIds'
import { conversationList } from './ConversationListNotifier'

const isMessageTabKey = (key: string) => key.trim().toLowerCase() === 'message'

/**
 * The portrait of whoever wrote last, which the message tab shows while another main tab is open. Null when nobody has
 * written, or the portrait isn't known yet.
 */
export class PendingConversationNotifier extends Notifier<string | null> {
  /** The id of the person whose portrait is not known yet. */
  #pending: string | null = null

  constructor(signal: AbortSignal) {
    super(null)
    const options = { signal }
    eventBus.subscribe('privateMessage', (message) => this.#received(message), options)
    conversationList().subscribe((state, before) => {
      if (state.conversations !== before.conversations) this.#resolve()
    }, options)
    currentMainTabProvider().subscribe((key) => {
      if (!isMessageTabKey(key)) return
      this.#pending = null
      this.publish(null)
    }, options)
  }

  #received({ sdkMessage }: ChatMessage): void {
    const { direction, targetId, senderUserId } = sdkMessage
    if (
      direction === 'send' ||
      targetId === '' ||
      isNoticeConversation(senderUserId) ||
      imManager.isDoNotDisturb(targetId) ||
      isMyImUserId(senderUserId) ||
      isMessageTabKey(currentMainTabProvider().state)
    ) {
      return
    }
    this.#pending = targetId
    this.#resolve()
  }

  #resolve(): void {
    if (this.#pending === null) return
    const row = conversationList().state.conversations.find(
      ({ conversation }) => conversation.targetId === this.#pending,
    )
    const portrait = row?.peer?.headPic
    if (!portrait) return
    this.#pending = null
    if (portrait !== this.state) this.publish(portrait)
  }
}

export const pendingConversation = perUser((signal) => new PendingConversationNotifier(signal))
