import { connection } from '~/core/connection'
import { limit } from '~/core/limit'
import { Notifier } from '~/core/Notifier'
import { oncePerFrame } from '~/core/oncePerFrame'
import { type Latest, latest, sleep } from '~/core/signals'
import { throttled } from '~/core/throttled'
import { perUser } from '~/core/userScope'
import { post } from '~/net/endpoint'
import type { ImConversation } from '~/platform/im'
import { log } from '~/platform/log'
import { imManager } from '../connection/IMManager'
import { buildConversationPreview, type ConversationPreview } from '../decode/buildConversationPreview'
import { eventBus } from '../events/eventBus'
import { ChatHomeInfo } from '../models/ChatHomeInfo'
import type { ChatMessage } from '../models/ChatMessage'
import { type ChatUser, mergeChatUser } from '../models/ChatUser'
import type { IntimateBean } from '../payloads/noticePayloads'
import { firstPreviewableMessage, isPreviewableMessage, isPreviewableType } from '../receive/previewable'
import { isHiddenConversation, isNoticeConversation } from '../serviceAccounts'
import { userCache } from '../UserCacheManager'
import { myUserId } from '../userIds'
import { ConversationRows } from './conversationRows'
import { reconcileUnread } from './reconcileUnread'
import { removeInvalidConversations } from './removeInvalidConversations'

/** So many conversations are read one by one; more come quicker in pages. */
const FEW = 10
const MEANWHILE_MS = 200

const getChatHome = post('social/friend/chat/home', ChatHomeInfo)

export interface ConversationListState {
  readonly conversations: readonly ConversationPreview[]
  readonly pinned: readonly ConversationPreview[]
  readonly doNotDisturbIds: readonly string[]
  /** The badge of the message tab. */
  readonly unreadTotal: number
  readonly chatHome: ChatHomeInfo | null
  /** The close friends have news. */
  readonly relationDot: boolean
  /** There is a call that the user has not seen. */
  readonly callRecordDot: boolean
  readonly loading: boolean
  readonly error: string | null
}

const empty: ConversationListState = {
  conversations: [],
  pinned: [],
  doNotDisturbIds: [],
  unreadTotal: 0,
  chatHome: null,
  relationDot: false,
  callRecordDot: false,
  loading: false,
  error: null,
}

/** The conversations of the logged-in user, with the people, previews and counts that the message tab shows. */
export class ConversationListNotifier extends Notifier<ConversationListState> {
  readonly #rows = new ConversationRows()
  readonly #refreshes = new Map<string, { again: boolean }>()
  readonly #atOnce = limit(6)
  /** The conversations with a message that the list has not read yet. */
  #news = new Set<string>()
  #readingNews = false
  #loaded = false
  #countsAsked = 0
  #countShown = 0
  #loading: Promise<void> | null = null
  /** Shows the rows as they stand, once a frame. */
  readonly #show: () => void
  readonly #countUnread: () => void
  readonly #cleanups: Latest

  constructor(private readonly signal: AbortSignal) {
    super(empty)
    this.#show = oncePerFrame(() => this.patch(this.#listed()), signal)
    this.#countUnread = throttled(() => void this.refreshUnreadCount(), 100, signal)
    this.#cleanups = latest(signal)
    const options = { signal }
    eventBus.subscribe('privateMessage', (message) => this.#follow(message), options)
    eventBus.subscribe('messageSend', (message) => this.#followOwn(message), options)
    eventBus.subscribe('IntimateChange', (change) => this.#changeIntimacy(change), options)
    const stop = connection.imStatus.subscribe(() => void this.refreshUnreadCount())
    signal.addEventListener('abort', stop, { once: true })
  }

  #listed(): Pick<ConversationListState, 'conversations' | 'pinned'> {
    const conversations = this.#rows.sorted()
    return { conversations, pinned: conversations.filter(({ conversation }) => conversation.top) }
  }

  /** Loads once; `force` loads anew. Callers share a load that is under way. */
  ensureLoaded(force = false): Promise<void> {
    if (!force && this.#loaded) return Promise.resolve()
    this.#loading ??= this.#load().finally(() => {
      this.#loading = null
    })
    return this.#loading
  }

  async #load(): Promise<void> {
    await userCache().open()
    if (this.signal.aborted) return
    void this.loadChatHome()
    this.patch({ loading: true, error: null })
    const readAt = this.#rows.now
    const found = new Set<string>()
    const complete = await imManager.getConversationsPaged((page) => {
      if (this.signal.aborted) return false
      for (const conversation of page) {
        if (this.#hide(conversation)) continue
        found.add(conversation.targetId)
        this.#put(conversation, readAt)
      }
      this.#show()
      return true
    })
    if (this.signal.aborted) return
    if (complete) this.#rows.keepOnly(found, readAt)
    this.#loaded = complete
    // Together: a list that no longer loads and has no rows would be shown as empty.
    this.patch({
      ...this.#listed(),
      loading: false,
      error: complete ? null : '会话加载失败，请稍后重试',
    })
    await Promise.all([this.refreshUnreadCount(), this.#loadDoNotDisturb()])
    if (this.signal.aborted || !complete) return
    void reconcileUnread(this, this.signal)
    void removeInvalidConversations(this, this.#cleanups.next())
  }

  /** Conversations that nobody can open must not count as unread either. */
  #hide({ targetId, unreadCount }: ImConversation): boolean {
    if (!isHiddenConversation(targetId)) return false
    log(`过滤系统会话: ${targetId}`)
    if (unreadCount > 0) void imManager.clearUnreadCount(targetId)
    return true
  }

  /** Shows a conversation with what is known at once, and completes it when more has come. */
  #put(conversation: ImConversation, readAt?: number): void {
    const preview = buildConversationPreview(conversation)
    const { targetId } = conversation
    const peer = bestKnown(userCache().lookup(targetId), preview.peer)
    const row = { ...preview, peer }
    if (!this.#rows.put(row, readAt)) {
      // Which of two reads is the newer one, only a third can tell.
      void this.refreshConversation(targetId)
      return
    }
    if (isNoticeConversation(targetId)) return
    if (!isComplete(peer)) {
      void this.#atOnce(() => userCache().fetchChatUserInfo(targetId)).then((user) =>
        this.#complete(targetId, (now) =>
          now.peer && (isComplete(now.peer) || !isComplete(user)) ? now : { ...now, peer: user },
        ),
      )
    }
    const last = conversation.lastMessage
    if (last && !isPreviewableMessage(last)) void this.#atOnce(() => this.#lookBack(row))
  }

  /** A tip of the service is no preview: the newest message that says something takes its place. */
  async #lookBack({ conversation }: ConversationPreview): Promise<void> {
    const { targetId, lastMessage } = conversation
    const message = firstPreviewableMessage(await imManager.getHistoryMessages(targetId))
    if (!message) return
    this.#complete(targetId, (now) => {
      if (now.conversation.lastMessage !== lastMessage) return now
      const { previewText, systemChat } = buildConversationPreview({ ...conversation, lastMessage: message })
      return { ...now, previewText, systemChat, conversation: { ...now.conversation, lastMessage: message } }
    })
  }

  #complete(targetId: string, turn: (row: ConversationPreview) => ConversationPreview): void {
    const row = this.#rows.get(targetId)
    if (!row || this.signal.aborted) return
    this.#rows.complete(turn(row))
    this.#show()
  }

  /** Reads one conversation anew. Calls that come while it is read share one more read. */
  async refreshConversation(targetId: string): Promise<void> {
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
      const readAt = this.#rows.now
      const conversation = await this.#atOnce(() => insist(() => imManager.getConversation(targetId)))
      if (this.signal.aborted) break
      if (conversation) this.#put(conversation, readAt)
      this.#show()
    }
    this.#refreshes.delete(targetId)
    this.#countUnread()
  }

  /** Reads the conversations in which something has happened: one by one, or the newest page by page. */
  async #readNews(): Promise<void> {
    if (this.#readingNews) return
    this.#readingNews = true
    while (this.#news.size > 0 && !this.signal.aborted) {
      const news = this.#news
      this.#news = new Set()
      const read =
        news.size > FEW
          ? this.#readNewest(news)
          : Promise.all([...news].map((targetId) => this.refreshConversation(targetId)))
      // What comes meanwhile is read together, but never waits long for an answer that may be lost.
      await Promise.race([read, sleep(MEANWHILE_MS)])
    }
    this.#readingNews = false
  }

  async #readNewest(wanted: Set<string>): Promise<void> {
    const readAt = this.#rows.now
    await imManager.getConversationsPaged((page) => {
      if (this.signal.aborted) return false
      for (const conversation of page) {
        if (wanted.delete(conversation.targetId) && !this.#hide(conversation)) this.#put(conversation, readAt)
      }
      this.#show()
      return wanted.size > 0
    })
    for (const targetId of wanted) void this.refreshConversation(targetId)
    this.#countUnread()
  }

  /** A failed count leaves the badge as it is. */
  async refreshUnreadCount(): Promise<void> {
    const asked = ++this.#countsAsked
    const unreadTotal = await insist(() => imManager.getTotalUnreadCount())
    // Answers overtake each other: an older one changes nothing.
    if (unreadTotal === null || asked < this.#countShown || this.signal.aborted) return
    this.#countShown = asked
    this.patch({ unreadTotal })
  }

  async loadChatHome(): Promise<void> {
    try {
      const chatHome = await getChatHome({}, { signal: this.signal })
      if (this.signal.aborted) return
      const relationDot = this.state.chatHome ? this.state.relationDot : chatHome.intimateOnline
      this.patch({ chatHome, callRecordDot: chatHome.callMark, relationDot })
    } catch (error) {
      if (!this.signal.aborted) log.error('查询聊天首页信息失败: ', error)
    }
  }

  async #loadDoNotDisturb(): Promise<void> {
    const before = this.state.doNotDisturbIds
    const blocked = await imManager.getBlockedConversations()
    if (!blocked || this.signal.aborted) return
    // The user has muted or unmuted somebody meanwhile.
    if (this.state.doNotDisturbIds !== before) return this.#loadDoNotDisturb()
    this.#setDoNotDisturb(blocked.map(({ targetId }) => targetId).filter(Boolean))
  }

  #setDoNotDisturb(doNotDisturbIds: readonly string[]): void {
    imManager.doNotDisturbIds = new Set(doNotDisturbIds)
    this.patch({ doNotDisturbIds })
  }

  // What the user does to a conversation is read back: an answer may be lost, or more have come before it.

  async clearUnread(targetId: string): Promise<void> {
    await imManager.clearUnreadCount(targetId)
    await this.refreshConversation(targetId)
  }

  async setTop(targetId: string, top: boolean): Promise<boolean> {
    const done = await imManager.setTop(targetId, top)
    await this.refreshConversation(targetId)
    return done && !this.signal.aborted
  }

  async setDoNotDisturb(targetId: string, on: boolean): Promise<boolean> {
    const done = await imManager.setNotificationBlocked(targetId, on)
    if (this.signal.aborted) return false
    if (done) {
      const others = this.state.doNotDisturbIds.filter((id) => id !== targetId)
      this.#setDoNotDisturb(on ? [...others, targetId] : others)
    } else await this.#loadDoNotDisturb()
    return done
  }

  /**
   * Removes a conversation with its history. The history stays when the conversation does, and so does what
   * somebody writes meanwhile.
   */
  async deleteConversation(targetId: string): Promise<boolean> {
    const newest = this.#rows.get(targetId)?.conversation.lastMessage?.sentTime
    const removed = await imManager.removeConversation(targetId)
    if (this.signal.aborted) return false
    if (removed) {
      this.#rows.remove(targetId)
      this.#show()
      void imManager.clearMessages(targetId, newest)
    }
    await this.refreshConversation(targetId)
    return removed
  }

  clearCallRecordDot(): void {
    this.patch({ callRecordDot: false })
  }

  clearRelationDot(): void {
    this.patch({ relationDot: false })
  }

  #follow({ sdkMessage, type }: ChatMessage): void {
    const targetId = sdkMessage?.targetId ?? ''
    log(`收到私聊消息事件: targetId=${targetId}, type=${type}`)
    this.#news.add(targetId)
    void this.#readNews()
  }

  #followOwn(message: ChatMessage): void {
    const { sdkMessage, type } = message
    if (sdkMessage?.conversationType === 'private' && isPreviewableType(type)) this.#follow(message)
  }

  #changeIntimacy({ userIds, intimateLevel }: IntimateBean): void {
    const peerId = userIds.find((id) => id !== myUserId())
    if (peerId === undefined) return
    const targetId = String(peerId)
    userCache().updateIntimateLevel(targetId, intimateLevel)
    this.#complete(targetId, (row) => (row.peer ? { ...row, peer: { ...row.peer, intimateLevel } } : row))
  }
}

/** Reads again when no answer came. */
const insist = async <T>(read: () => Promise<T | null>, tries = 3): Promise<T | null> =>
  (await read()) ?? (tries > 1 ? insist(read, tries - 1) : null)

/** What a message says of a person is newer than what is cached, but often not all. */
function bestKnown(cached: ChatUser | null, carried: ChatUser | null): ChatUser | null {
  if (!cached?.nickname) return carried ?? cached
  return carried && isComplete(carried) ? mergeChatUser(cached, carried) : cached
}

const isComplete = (user: ChatUser | null): boolean => Boolean(user?.userId && user.nickname && user.headPic)

export const conversationList = perUser((signal) => new ConversationListNotifier(signal))
