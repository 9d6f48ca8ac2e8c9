import { afterFirst } from '~/core/comesFirst'
import { limit } from '~/core/limit'
import { sleep } from '~/core/signals'
import type { ImConversation } from '~/platform/im'
import { log } from '~/platform/log'
import { imManager } from '../connection/IMManager'
import { buildConversationPreview, type ConversationPreview } from '../decode/buildConversationPreview'
import type { ChatUser } from '../models/ChatUser'
import { firstPreviewableMessage, isPreviewableMessage } from '../receive/previewable'
import { isHiddenConversation, isNoticeConversation } from '../serviceAccounts'
import { userCache } from '../UserCacheManager'
import { ConversationRows } from './ConversationRows'
import { retried } from './retried'

/** The most conversations that are read one by one; more are read quicker in pages. */
const FEW = 10
const MEANWHILE_MS = 200

interface Listener {
  /** Called when a row has changed or has gone. */
  rowsChanged(): void
  /** Called when the number of unread messages may have changed. */
  unreadChanged(): void
}

/**
 * Reads conversations from the messaging engine, and completes their rows with the people and a preview of the last
 * message.
 */
export class ConversationReader {
  readonly rows = new ConversationRows()
  readonly #refreshes = new Map<string, { again: boolean }>()
  readonly #atOnce = limit(6)
  /** The conversations in which something has happened and that have to be read anew. */
  #news = new Set<string>()
  #readingNews = false

  constructor(
    private readonly signal: AbortSignal,
    private readonly listener: Listener,
  ) {}

  /** Reads all conversations; false when some could not be read. */
  async readAll(): Promise<boolean> {
    const readAt = this.rows.now
    const found = new Set<string>()
    const complete = await imManager.getConversationsPaged((page) => {
      if (this.signal.aborted) return false
      for (const conversation of page) {
        if (this.#hide(conversation)) continue
        found.add(conversation.targetId)
        this.#put(conversation, readAt)
      }
      this.listener.rowsChanged()
      return true
    })
    if (complete && !this.signal.aborted) this.rows.keepOnly(found, readAt)
    return complete
  }

  /** Reads one conversation anew. Calls during the read lead to one more read. */
  async refresh(targetId: string): Promise<void> {
    if (isHiddenConversation(targetId)) return
    const running = this.#refreshes.get(targetId)
    if (running) {
      running.again = true
      return
    }
    const refresh = { again: true }
    this.#refreshes.set(targetId, refresh)
    while (refresh.again && !this.signal.aborted) {
      refresh.again = false
      const readAt = this.rows.now
      const conversation = await this.#atOnce(() => retried(() => imManager.getConversation(targetId)))
      if (this.signal.aborted) break
      if (conversation) this.#put(conversation, readAt)
      this.listener.rowsChanged()
    }
    this.#refreshes.delete(targetId)
    this.listener.unreadChanged()
  }

  /** Reads a conversation in which something has happened. When there are many, they are read together. */
  async readNews(targetId: string): Promise<void> {
    this.#news.add(targetId)
    if (this.#readingNews) return
    this.#readingNews = true
    while (this.#news.size > 0 && !this.signal.aborted) {
      const news = this.#news
      this.#news = new Set()
      const read =
        news.size > FEW ? this.#readNewest(news) : Promise.all([...news].map((each) => this.refresh(each)))
      // Conversations that change during the read are read together afterwards. The wait is short, since an answer may
      // be lost.
      await Promise.race([read, sleep(MEANWHILE_MS)])
    }
    this.#readingNews = false
  }

  async #readNewest(wanted: Set<string>): Promise<void> {
    const readAt = this.rows.now
    await imManager.getConversationsPaged((page) => {
      if (this.signal.aborted) return false
      for (const conversation of page) {
        if (wanted.delete(conversation.targetId) && !this.#hide(conversation)) this.#put(conversation, readAt)
      }
      this.listener.rowsChanged()
      return wanted.size > 0
    })
    for (const targetId of wanted) void this.refresh(targetId)
    this.listener.unreadChanged()
  }

  /** Adds to a row what has been learnt elsewhere; does nothing when the conversation is gone. */
  complete(targetId: string, add: (row: ConversationPreview) => ConversationPreview): void {
    const row = this.rows.get(targetId)
    if (!row || this.signal.aborted) return
    this.rows.complete(add(row))
    this.listener.rowsChanged()
  }

  /** Whether a conversation is hidden from the user. Its unread messages are cleared, or they would count. */
  #hide({ targetId, unreadCount }: ImConversation): boolean {
    if (!isHiddenConversation(targetId)) return false
    log(`过滤系统会话: ${targetId}`)
    if (unreadCount > 0) void imManager.clearUnreadCount(targetId)
    return true
  }

  /**
   * Shows a conversation with what is known of it. Then asks for the person, and looks for a message with words to
   * show.
   */
  #put(conversation: ImConversation, readAt: number): void {
    const preview = buildConversationPreview(conversation)
    const { targetId } = conversation
    const known = userCache().lookup(targetId)
    const isNotice = isNoticeConversation(targetId)
    const row = isNotice ? preview : { ...preview, peer: userCache().describe(targetId, preview.peer) }
    if (!this.rows.put(row, readAt)) {
      // The row has changed during the read, and only one more read tells which of the two is right.
      void this.refresh(targetId)
      return
    }
    if (isNotice) return
    if (!known) {
      void this.#completePeer(targetId, () => userCache().fetchChatUserInfo(targetId))
    } else if (conversation.unreadCount > 0 && userCache().isCalledOtherwise(targetId, preview.peer)) {
      void this.#completePeer(targetId, () => userCache().refreshChatUserInfo(targetId))
    }
    const last = conversation.lastMessage
    if (last && !isPreviewableMessage(last)) void this.#atOnce(() => this.#lookBack(row))
  }

  /**
   * Asks for the person of a row, after the first people of the home page. Until the service answers, the row shows the
   * name and picture that their message brought.
   */
  async #completePeer(targetId: string, ask: () => Promise<ChatUser>): Promise<void> {
    await afterFirst()
    if (this.signal.aborted) return
    await this.#atOnce(ask)
    this.complete(targetId, (now) => ({ ...now, peer: userCache().describe(targetId, now.peer) }))
  }

  /**
   * Looks for the line to show when the last message is a tip, which has none: that of the newest message before it.
   */
  async #lookBack({ conversation }: ConversationPreview): Promise<void> {
    const { targetId, lastMessage } = conversation
    const message = firstPreviewableMessage(await imManager.getHistoryMessages(targetId))
    if (!message) return
    this.complete(targetId, (now) => {
      if (now.conversation.lastMessage !== lastMessage) return now
      const { previewText, systemChat } = buildConversationPreview({ ...conversation, lastMessage: message })
      return { ...now, previewText, systemChat, conversation: { ...now.conversation, lastMessage: message } }
    })
  }
}
