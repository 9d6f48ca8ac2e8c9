import { imStatus } from '~/core/imStatus'
import { lastSeen } from '~/core/lastSeen'
import { Notifier } from '~/core/Notifier'
import { oncePerFrame } from '~/core/oncePerFrame'
import { int, record } from '~/core/record'
import { shell } from '~/core/shell'
import { isAbort, type Latest, latest, unawaited } from '~/core/signals'
import { throttled } from '~/core/throttled'
import { perUser } from '~/core/userScope'
import { showDialogOf } from '~/net/businessCodes'
import { post } from '~/net/endpoint'
import type { ImConversationChange, ImMessageChange, ImMessageId } from '~/platform/im'
import { log } from '~/platform/log'
import { imManager } from '../connection/IMManager'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { eventBus } from '../events/eventBus'
import { noticeEvents } from '../events/noticeEvents'
import { ChatHomeInfo } from '../models/ChatHomeInfo'
import type { ChatMessage } from '../models/ChatMessage'
import type { IntimateBean } from '../models/IntimateBean'
import { isPreviewableType } from '../receive/previewable'
import { userCache } from '../UserCacheManager'
import { myUserId } from '../userIds'
import { ConversationReader } from './ConversationReader'
import { forgetDraft, removeDraft } from './drafts'
import { reconcileUnread } from './reconcileUnread'
import { removeInvalidConversations } from './removeInvalidConversations'
import { retried } from './retried'

// The data above the conversations and the unread number are kept for the next start; the conversations come from the
// store.
const lastChatHome = lastSeen('last_chat_home', ChatHomeInfo)
const lastUnread = lastSeen('last_unread', record('LastUnread', { total: int() }))
const getChatHome = post('social/friend/chat/home', ChatHomeInfo, { quiet: true })

export interface ConversationListState {
  readonly conversations: readonly ConversationPreview[]
  readonly pinned: readonly ConversationPreview[]
  readonly doNotDisturbIds: readonly string[]
  /** The number on the message tab. */
  readonly unreadTotal: number
  readonly chatHome: ChatHomeInfo | null
  /** Whether the close friends have news. */
  readonly relationDot: boolean
  /** Whether there is a call that the user has not seen. */
  readonly callRecordDot: boolean
  /** Whether the list loads; true before the first load too. */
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
  loading: true,
  error: null,
}

/** The conversations of the logged-in user, with the people, previews and counts that the message tab shows. */
export class ConversationListNotifier extends Notifier<ConversationListState> {
  readonly #reader: ConversationReader
  #loaded = false
  /** Whether the service has said if the close friends have news, or the user has looked. From then on their taps count. */
  #knowsFriends = false
  /** How often the user has looked at the calls. What was asked for before the last time may still call them unseen. */
  #callLooks = 0
  #countsAsked = 0
  #countShown = 0
  #loading: Promise<void> | null = null
  #homeLoading: Promise<void> = Promise.resolve()
  readonly #cleanups: Latest
  readonly #homeLoads: Latest

  constructor(private readonly signal: AbortSignal) {
    super({ ...empty, chatHome: lastChatHome.read(), unreadTotal: lastUnread.read()?.total ?? 0 })
    this.#reader = new ConversationReader(signal, {
      rowsChanged: oncePerFrame(() => this.patch(this.#listed()), signal),
      unreadChanged: throttled(() => void this.refreshUnreadCount(), 100, signal),
    })
    this.#cleanups = latest(signal)
    this.#homeLoads = latest(signal)
    const options = { signal }
    eventBus.subscribe('privateMessage', (message) => this.#follow(message), options)
    eventBus.subscribe('messageSend', (message) => this.#followOwn(message), options)
    eventBus.subscribe('messageChanged', ({ target, change }) => this.#followChange(target, change), options)
    eventBus.subscribe('conversationChanged', (change) => this.#followConversation(change), options)
    noticeEvents.listen({ IntimateChange: (change) => this.#changeIntimacy(change) }, options)
    imStatus.subscribe(() => void this.refreshUnreadCount(), options)
  }

  #listed(): Pick<ConversationListState, 'conversations' | 'pinned'> {
    const conversations = this.#reader.rows.sorted()
    return { conversations, pinned: conversations.filter(({ conversation }) => conversation.top) }
  }

  /** Loads once, or again with `force`. Calls during a load share it. */
  ensureLoaded(force = false): Promise<void> {
    if (!force && this.#loaded) return Promise.resolve()
    this.#loading ??= this.#load().finally(() => {
      this.#loading = null
    })
    return this.#loading
  }

  async #load(): Promise<void> {
    this.patch({ loading: true, error: null })
    await userCache().open()
    if (this.signal.aborted) return
    void this.loadChatHome()
    await imManager.settled()
    if (this.signal.aborted) return
    const complete = await this.#reader.readAll()
    if (this.signal.aborted) return
    this.#loaded = complete
    // Rows and `loading` change in one step: a list without rows that no longer loads would be shown as empty for a
    // moment.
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

  /** Reads one conversation anew. */
  refreshConversation(targetId: string): Promise<void> {
    return this.#reader.refresh(targetId)
  }

  /** Counts the unread messages anew. After a failure the number stays as it is. */
  async refreshUnreadCount(): Promise<void> {
    const asked = ++this.#countsAsked
    const unreadTotal = await retried(() => imManager.getTotalUnreadCount())
    // An answer that comes after that to a later question is out of date.
    if (unreadTotal === null || asked < this.#countShown || this.signal.aborted) return
    this.#countShown = asked
    this.patch({ unreadTotal })
    lastUnread.keep({ total: unreadTotal })
  }

  /** Loads everything anew for a user who pulls the list. They read why news fail to come, but don't wait for them. */
  async pull(): Promise<void> {
    await this.ensureLoaded(true)
    unawaited(this.#homeLoading, (error) => showDialogOf(error) || shell.actionFailed(error))
  }

  /** Loads what stands above the conversations. Of several loads the last one counts. Never rejects. */
  async loadChatHome(): Promise<void> {
    this.#homeLoading = this.#askForChatHome()
    await this.#homeLoading.catch((error) => isAbort(error) || log.error('查询聊天首页信息失败: ', error))
  }

  async #askForChatHome(): Promise<void> {
    const signal = this.#homeLoads.next()
    const looks = this.#callLooks
    const chatHome = await getChatHome({}, { signal })
    signal.throwIfAborted()
    const relationDot = this.#knowsFriends ? this.state.relationDot : chatHome.intimateOnline
    this.#knowsFriends = true
    const callRecordDot = chatHome.callMark && looks === this.#callLooks
    this.patch({ chatHome, callRecordDot, relationDot })
    const { actReceiveMessages, visitCnt, visitInfo } = chatHome
    lastChatHome.keep(ChatHomeInfo.make({ actReceiveMessages, visitCnt, visitInfo }))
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

  // This and the next functions read the conversation again after the change: its answer may be lost, or a message may
  // have come meanwhile.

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
   * Removes a conversation with its history and its draft. If the conversation can't be removed, they stay. Messages
   * that come meanwhile stay too.
   */
  async deleteConversation(targetId: string): Promise<boolean> {
    const removed = await imManager.deleteConversation(targetId)
    if (this.signal.aborted) return false
    if (removed) void removeDraft(targetId)
    await this.refreshConversation(targetId)
    return removed
  }

  /**
   * Removes those conversations that have been silent since a time, and gives their number. The next message, or opening
   * the chat, brings the history back.
   */
  async removeSilent(targetIds: string[], since: number): Promise<number> {
    const { rows } = this.#reader
    const askedAt = rows.now
    const removed = (await imManager.removeSilentConversations(targetIds, since)) ?? []
    if (this.signal.aborted) return 0
    for (const targetId of removed) {
      const hasNews = rows.hasChangedSince(targetId, askedAt)
      rows.remove(targetId)
      if (hasNews) void this.refreshConversation(targetId)
    }
    this.patch(this.#listed())
    return removed.length
  }

  clearCallRecordDot(): void {
    this.#callLooks++
    this.patch({ callRecordDot: false })
  }

  clearRelationDot(): void {
    this.#knowsFriends = true
    this.patch({ relationDot: false })
  }

  #follow({ sdkMessage: { targetId }, type }: ChatMessage): void {
    log(`收到私聊消息事件: targetId=${targetId}, type=${type}`)
    void this.#reader.readNews(targetId)
  }

  #followOwn(message: ChatMessage): void {
    if (message.sdkMessage.conversationType === 'private' && isPreviewableType(message.type)) {
      this.#follow(message)
    }
  }

  /** Reads a row again after the service has masked words of a text, or a message was sent again. */
  #followChange({ targetId }: ImMessageId, { content, sentTime }: ImMessageChange): void {
    if (content || sentTime) void this.#reader.readNews(targetId)
  }

  #followConversation({ targetId, removed, clearedUntil }: ImConversationChange): void {
    if (clearedUntil !== undefined) forgetDraft(targetId)
    if (removed) {
      this.#reader.rows.remove(targetId)
      this.patch(this.#listed())
    }
    // Even a removed conversation is read again: somebody may have written since.
    void this.#reader.readNews(targetId)
    void this.#loadDoNotDisturb()
  }

  #changeIntimacy({ userIds, intimateLevel }: IntimateBean): void {
    const peerId = userIds.find((id) => id !== myUserId())
    if (peerId === undefined) return
    const targetId = String(peerId)
    userCache().updateIntimateLevel(targetId, intimateLevel)
    this.#reader.complete(targetId, (row) =>
      row.peer ? { ...row, peer: { ...row.peer, intimateLevel } } : row,
    )
  }
}

export const conversationList = perUser((signal) => new ConversationListNotifier(signal))
