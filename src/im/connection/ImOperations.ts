import { withTimeout } from '~/core/withTimeout'
import {
  IM_OK,
  type ImConversation,
  type ImConversationType,
  type ImEngine,
  type ImMessage,
  type ImMessageChange,
  type ImMessageId,
} from '~/platform/im'
import { log } from '~/platform/log'
import { reportDiagnostic } from './reportDiagnostic'

const PAGE = 50
const HISTORY_PAGE = 20
const FAILED = -1
const NO_ANSWER = -2

/**
 * What the app asks of the messaging engine's store. No operation throws or waits for ever: after a failure,
 * without an engine or without an answer it gives null or false.
 */
export abstract class ImOperations {
  protected engine: ImEngine | null = null
  /** False after a logout: the engine still reads the last user's messages until the next one connects. */
  protected isOpen = false

  get currentEngine(): ImEngine | null {
    return this.isOpen ? this.engine : null
  }

  /** Of several windows that show the account, one does what the service orders; see `inOneWindow`. */
  get isFirstWindow(): boolean {
    return this.engine?.isFirstWindow ?? true
  }

  /**
   * Reads the private conversations page by page, newest first, while `wantsMore` says so. Gives whether these
   * were all: when a page cannot be read twice in a row, nobody knows the rest.
   */
  async getConversationsPaged(wantsMore: (page: ImConversation[]) => boolean): Promise<boolean> {
    const seen = new Set<string>()
    let start = 0
    const readPage = () =>
      this.#ask<ImConversation[]>('获取会话列表失败', 8000, (engine, answer) =>
        engine.getConversations(['private'], start, PAGE, answer),
      )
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
    return this.#ask('获取会话失败', 8000, (engine, answer) =>
      engine.getConversation('private', targetId, answer),
    )
  }

  /** Conversations whose messages make no noise. */
  getBlockedConversations(): Promise<ImConversation[] | null> {
    return this.#ask('获取免打扰会话列表失败', 3000, (engine, answer) =>
      engine.getBlockedConversations(['private'], answer),
    )
  }

  getUnreadConversations(): Promise<ImConversation[] | null> {
    return this.#ask('获取未读会话列表失败', 5000, (engine, answer) =>
      engine.getUnreadConversations(['private'], answer),
    )
  }

  getTotalUnreadCount(): Promise<number | null> {
    return this.#ask('获取总未读消息数失败', 2000, (engine, answer) =>
      engine.getTotalUnreadCount(['private'], answer),
    )
  }

  /** Newest first, sent up to and at `time` (0: up to now). When paging, drop those that are known. */
  getHistoryMessages(targetId: string, time = 0): Promise<ImMessage[] | null> {
    const before = time < 1 ? 0 : time + 1
    return this.#ask('获取历史消息失败', 8000, (engine, answer) =>
      engine.getHistory('private', targetId, before, HISTORY_PAGE, answer),
    )
  }

  removeConversation(targetId: string, type: ImConversationType = 'private'): Promise<boolean> {
    return this.#order('删除会话失败', (engine, answer) => engine.removeConversation(type, targetId, answer))
  }

  /** Deletes what was sent up to a time; 0 is all of it. */
  clearMessages(targetId: string, until = 0): Promise<boolean> {
    return this.#order('清空会话消息失败', (engine, answer) =>
      engine.clearMessages('private', targetId, until, answer),
    )
  }

  setTop(targetId: string, top: boolean): Promise<boolean> {
    return this.#order('设置会话置顶失败', (engine, answer) =>
      engine.setConversationTop('private', targetId, top, answer),
    )
  }

  setNotificationBlocked(targetId: string, blocked: boolean): Promise<boolean> {
    return this.#order('设置会话免打扰失败', (engine, answer) =>
      engine.setNotificationBlocked('private', targetId, blocked, answer),
    )
  }

  clearUnreadCount(targetId: string): Promise<boolean> {
    return this.#order('清除未读消息数失败', (engine, answer) =>
      engine.clearUnread('private', targetId, Number.MAX_SAFE_INTEGER, answer),
    )
  }

  async deleteLocalMessages(uids: string[]): Promise<boolean> {
    if (uids.length === 0) return false
    return this.#order('删除本地消息失败', (engine, answer) => engine.deleteMessages(uids, answer))
  }

  getLocalMessage(uid: string): Promise<ImMessage | null> {
    return this.#ask('按messageId获取本地消息失败', 3000, (engine, answer) => engine.getMessage(uid, answer))
  }

  changeMessage(target: ImMessageId, change: ImMessageChange): Promise<boolean> {
    return this.#order(`修改消息失败: uid=${target.uid}`, (engine, answer) =>
      engine.changeMessage(target, change, answer),
    )
  }

  /** Gives the message as it has been stored. */
  insertMessage(message: ImMessage): Promise<ImMessage | null> {
    return this.#ask('插入消息失败', 5000, (engine, answer) => engine.insert(message, answer))
  }

  async #ask<T>(
    failure: string,
    ms: number,
    start: (engine: ImEngine, answer: (code: number, result: T | null) => void) => void,
  ): Promise<T | null> {
    const engine = this.currentEngine
    if (!engine) return null
    const { code, result } = await withTimeout<{ code: number; result: T | null }>(
      (answer) => start(engine, (code, result) => answer({ code, result })),
      ms,
      { code: NO_ANSWER, result: null },
    )
    if (code === IM_OK) return result
    log(`${failure}: code=${code}`)
    return null
  }

  async #order(
    failure: string,
    start: (engine: ImEngine, answer: (code: number) => void) => void,
  ): Promise<boolean> {
    const engine = this.currentEngine
    const code = engine
      ? await withTimeout<number>((answer) => start(engine, answer), 3000, NO_ANSWER)
      : FAILED
    if (code !== IM_OK) log(`${failure}: code=${code}`)
    return code === IM_OK
  }
}
