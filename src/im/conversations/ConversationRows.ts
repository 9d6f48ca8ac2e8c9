import type { ConversationPreview } from '../decode/buildConversationPreview'
import { isNoticeConversation } from '../serviceAccounts'

export const timeOf = ({ conversation }: ConversationPreview): number =>
  conversation.operationTime || conversation.lastMessage?.sentTime || 0

/** Notices first, then the newest. */
function compareRows(a: ConversationPreview, b: ConversationPreview): number {
  const notice = (row: ConversationPreview) => (isNoticeConversation(row.conversation.targetId) ? 0 : 1)
  return notice(a) - notice(b) || timeOf(b) - timeOf(a)
}

/**
 * The conversations by target id, each with the moment of its last change. What was read before a change
 * never overwrites it, and a conversation that was removed meanwhile does not come back.
 */
export class ConversationRows {
  readonly #rows = new Map<string, ConversationPreview>()
  readonly #changes = new Map<string, number>()
  #clock = 0

  /** To be taken before a read, and given back with what was read. */
  get now(): number {
    return this.#clock
  }

  get(targetId: string): ConversationPreview | null {
    return this.#rows.get(targetId) ?? null
  }

  /** Gives whether the row was taken: not when the conversation has changed since it was read. */
  put(row: ConversationPreview, readAt = this.#clock): boolean {
    const { targetId } = row.conversation
    if (this.#changedSince(targetId, readAt)) return false
    this.#rows.set(targetId, row)
    this.#changes.set(targetId, ++this.#clock)
    return true
  }

  /** Adds to a row what has been learnt elsewhere. That is no change: a read that is under way may replace it. */
  complete(row: ConversationPreview): void {
    this.#rows.set(row.conversation.targetId, row)
  }

  remove(targetId: string): void {
    this.#rows.delete(targetId)
    this.#changes.set(targetId, ++this.#clock)
  }

  /** After all conversations have been read: removes the others, unless they have changed since. */
  keepOnly(targetIds: ReadonlySet<string>, readAt: number): void {
    for (const targetId of [...this.#rows.keys()]) {
      if (!targetIds.has(targetId) && !this.#changedSince(targetId, readAt)) this.remove(targetId)
    }
  }

  sorted(): ConversationPreview[] {
    return [...this.#rows.values()].sort(compareRows)
  }

  #changedSince(targetId: string, readAt: number): boolean {
    return (this.#changes.get(targetId) ?? 0) > readAt
  }
}
