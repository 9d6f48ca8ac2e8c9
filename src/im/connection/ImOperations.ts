import { Value } from '~/core/Notifier'
import { withLimit } from '~/core/signals'
import { userScope } from '~/core/userScope'
import {
  IM_STORE_FULL,
  type ImConversation,
  type ImConversationType,
  type ImEngine,
  ImError,
  type ImMessage,
  type ImMessageChange,
  type ImMessageId,
} from '~/platform/im'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { isPreviewableMessage } from '../receive/previewable'
import { reportDiagnostic } from './reportDiagnostic'

const PAGE = 50
const HISTORY_PAGE = 20
const CHANGE_MS = 3000
/** A slow store still deletes a chat. It isn't said to have failed while that may come. */
const DELETE_MS = 30_000

/**
 * The app's questions and orders to the messaging engine's store. No operation throws or waits for ever: after a
 * failure, without an engine or without an answer it gives null or false.
 */
export abstract class ImOperations {
  protected engine: ImEngine | null = null
  /**
   * Whether the engine reads the logged-in user's messages: after a logout it still reads the last user's, until the next
   * user connects. It reads nobody's when the app has given up connecting, which may still change.
   */
  protected readonly messages = new Value<'awaited' | 'open' | 'given up'>('awaited')
  /** Whether the user knows that the phone has no room for messages; false again once there was room for one. */
  #isFull = false

  get currentEngine(): ImEngine | null {
    return this.messages.state === 'open' ? this.engine : null
  }

  /**
   * Whether this window carries out what the service orders, which one of an account's windows does; see `inOneWindow`.
   */
  get isFirstWindow(): boolean {
    return this.engine?.isFirstWindow ?? true
  }

  /**
   * Reads the private conversations page by page, newest first, while `wantsMore` returns true. True when these were
   * all; false when more are left, or a page could not be read twice in a row.
   */
  async getConversationsPaged(wantsMore: (page: ImConversation[]) => boolean): Promise<boolean> {
    const seen = new Set<string>()
    let start = 0
    const readPage = () =>
      this.#ask('获取会话列表失败', 8000, (engine) => engine.getConversations(['private'], start, PAGE))
    for (;;) {
      const page = (await readPage()) ?? (await readPage())
      if (!page) return false
      const fresh = page.filter(({ targetId, channelId }) => !seen.has(`${targetId}_${channelId}`))
      for (const { targetId, channelId } of fresh) seen.add(`${targetId}_${channelId}`)
      const more = wantsMore(fresh)
      const last = page.at(-1)
      if (!last || page.length < PAGE) break
      if (!more) return false
      const next = last.operationTime + 1
      if (last.operationTime <= 0 || (start > 0 && next >= start)) {
        const reason = last.operationTime <= 0 ? 'noCursor' : 'noAdvance'
        const detail = `已拉取=${seen.size}, startTime=${start}, lastTargetId=${last.targetId}, operationTime=${last.operationTime}`
        reportDiagnostic(`pageStopped:${reason}`, detail, 'IM_会话列表分页提前终止')
        break
      }
      start = next
    }
    log(`获取会话列表结果: ${seen.size}`)
    return true
  }

  getConversation(targetId: string): Promise<ImConversation | null> {
    return this.#ask('获取会话失败', 8000, (engine) => engine.getConversation('private', targetId))
  }

  /** The conversations that the user has muted. */
  getBlockedConversations(): Promise<ImConversation[] | null> {
    return this.#ask('获取免打扰会话列表失败', 3000, (engine) => engine.getBlockedConversations(['private']))
  }

  getUnreadConversations(): Promise<ImConversation[] | null> {
    return this.#ask('获取未读会话列表失败', 5000, (engine) => engine.getUnreadConversations(['private']))
  }

  getTotalUnreadCount(): Promise<number | null> {
    return this.#ask('获取总未读消息数失败', 2000, (engine) => engine.getTotalUnreadCount(['private']))
  }

  /**
   * Messages sent up to and at `time` (0: up to now), newest first. The messages of that very time come again with the
   * next page, so callers drop those that they know.
   */
  getHistoryMessages(targetId: string, time = 0): Promise<ImMessage[] | null> {
    const before = time < 1 ? 0 : time + 1
    return this.#ask('获取历史消息失败', 8000, (engine) =>
      engine.getHistory('private', targetId, before, HISTORY_PAGE),
    )
  }

  removeConversation(targetId: string, type: ImConversationType = 'private'): Promise<boolean> {
    return this.#order('删除会话失败', (engine) => engine.removeConversation(type, targetId))
  }

  /** Removes those conversations that have been silent since a time, and gives the ids of the removed ones. */
  removeSilentConversations(targetIds: string[], since: number): Promise<string[] | null> {
    return this.#ask('清理无效会话失败', 8000, (engine) =>
      engine.removeSilentConversations('private', targetIds, since),
    )
  }

  /** Removes a conversation with all its messages. */
  deleteConversation(targetId: string): Promise<boolean> {
    return this.#order(
      '删除会话和消息失败',
      (engine) => engine.deleteConversation('private', targetId),
      DELETE_MS,
    )
  }

  setTop(targetId: string, top: boolean): Promise<boolean> {
    return this.#order('设置会话置顶失败', (engine) => engine.setConversationTop('private', targetId, top))
  }

  setNotificationBlocked(targetId: string, blocked: boolean): Promise<boolean> {
    return this.#order('设置会话免打扰失败', (engine) =>
      engine.setNotificationBlocked('private', targetId, blocked),
    )
  }

  clearUnreadCount(targetId: string): Promise<boolean> {
    return this.#order('清除未读消息数失败', (engine) =>
      engine.clearUnread('private', targetId, Number.MAX_SAFE_INTEGER),
    )
  }

  async deleteLocalMessages(uids: string[]): Promise<boolean> {
    if (uids.length === 0) return false
    return this.#order('删除本地消息失败', (engine) => engine.deleteMessages(uids))
  }

  getLocalMessage(uid: string): Promise<ImMessage | null> {
    return this.#ask('按messageId获取本地消息失败', 3000, (engine) => engine.getMessage(uid))
  }

  changeMessage(target: ImMessageId, change: ImMessageChange): Promise<boolean> {
    return this.#order(`修改消息失败: uid=${target.uid}`, (engine) => engine.changeMessage(target, change))
  }

  /** Stores a message and gives it as the store has it; null after a failure. */
  async insertMessage(message: ImMessage): Promise<ImMessage | null> {
    const stored = await this.#ask('插入消息失败', 5000, (engine) =>
      engine.insert(message, isPreviewableMessage(message)),
    )
    if (stored) this.#isFull = false
    return stored
  }

  async #ask<T>(failure: string, ms: number, ask: (engine: ImEngine) => Promise<T>): Promise<T | null> {
    const engine = this.currentEngine
    if (!engine) return null
    try {
      return await withLimit(ms, userScope.signal, () => ask(engine))
    } catch (error) {
      log(`${failure}: ${(error as Error).message}`)
      if (error instanceof ImError && error.code === IM_STORE_FULL) this.tellIsFull()
      return null
    }
  }

  protected tellIsFull(): void {
    if (this.#isFull) return
    this.#isFull = true
    showToast('手机空间已满，无法保存新消息，请先清理空间', 4000)
  }

  /** Has the engine do something; true when it is done. */
  async #order(
    failure: string,
    order: (engine: ImEngine) => Promise<void>,
    ms = CHANGE_MS,
  ): Promise<boolean> {
    const done = await this.#ask(failure, ms, (engine) => order(engine).then(() => true))
    return done ?? false
  }
}
