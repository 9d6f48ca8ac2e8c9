import type { ConversationPreview } from '../decode/buildConversationPreview'
import { isNoticeConversation } from '../serviceAccounts'

export const timeOf = ({ conversation }: ConversationPreview): number =>
  conversation.operationTime || conversation.lastMessage?.sentTime || 0

/** Sorts the service's notices first, then the newest conversations. */
function compareRows(a: ConversationPreview, b: ConversationPreview): number {
  const notice = (row: ConversationPreview) => (isNoticeConversation(row.conversation.targetId) ? 0 : 1)
  return notice(a) - notice(b) || timeOf(b) - timeOf(a)
}

/**
 * The conversations by target id, each with the moment of its last change. A row that was read before a change never
 * overwrites it, and a conversation that was removed meanwhile does not come back.
 */
export class ConversationRows {
  readonly #rows = new Map<string, ConversationPreview>()
  readonly #changes = new Map<string, number>()
  #clock = 0

  /** The present moment; take it before a read, and pass it on with what was read. */
  get now(): number {
    return this.#clock
  }

  get(targetId: string): ConversationPreview | null {
    return this.#rows.get(targetId) ?? null
  }

  /** Puts in a row. False when the conversation has changed since the row was read: the row is then dropped. */
  put(row: ConversationPreview, readAt = this.#clock): boolean {
    const { targetId } = row.conversation
    if (this.hasChangedSince(targetId, readAt)) return false
    this.#rows.set(targetId, row)
    this.#changes.set(targetId, ++this.#clock)
    return true
  }

  /** Replaces a row by one with more details. This doesn't count as a change, so a running read may replace the row. */
  complete(row: ConversationPreview): void {
    this.#rows.set(row.conversation.targetId, row)
  }

  remove(targetId: string): void {
    this.#rows.delete(targetId)
    this.#changes.set(targetId, ++this.#clock)
  }

  /** Removes all conversations but these, and those that have changed since the read. */
  keepOnly(targetIds: ReadonlySet<string>, readAt: number): void {
    for (const targetId of [...this.#rows.keys()]) {
      if (!targetIds.has(targetId) && !this.hasChangedSince(targetId, readAt)) this.remove(targetId)
    }
  }

  sorted(): ConversationPreview[] {
    return [...this.#rows.values()].sort(compareRows)
  }

  hasChangedSince(targetId: string, readAt: number): boolean {
    return (this.#changes.get(targetId) ?? 0) > readAt
  }
}
