import { Notifier } from '~/core/Notifier'
import { imManager } from '~/im/connection/IMManager'
import { parseImMessage } from '~/im/decode/parseImMessage'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { isEvidence } from './evidence'

const FIRST_PAGES = 50
/** How many messages fill the page, so that the user can scroll to older ones. */
const SCREENFUL = 20
const MAX_CHOSEN = 1000

interface EvidenceList {
  /** The loaded messages, the oldest first. */
  readonly messages: readonly ChatMessage[]
  readonly chosen: ReadonlyMap<string, ChatMessage>
  readonly loading: boolean
  readonly hasMore: boolean
}

const sentTime = ({ sdkMessage }: ChatMessage) => sdkMessage.sentTime

/** The chat with the reported person, from which the user chooses the messages that go with the report. */
export class EvidenceListNotifier extends Notifier<EvidenceList> {
  /** When the oldest message that was read was sent, whether the list shows it or not. */
  #cursor = 0

  constructor(
    private readonly peer: string,
    chosen: readonly ChatMessage[],
    private readonly signal: AbortSignal,
  ) {
    super({
      messages: [],
      chosen: new Map(chosen.map((message) => [message.localId, message])),
      loading: false,
      hasMore: true,
    })
  }

  /**
   * Loads older messages. The first load goes back so far that it holds most chats as a whole, and further while there is
   * little to choose.
   */
  async load(): Promise<void> {
    if (this.state.loading || !this.state.hasMore) return
    this.patch({ loading: true })
    let messages = this.state.messages
    let hasMore = true
    try {
      let pages = messages.length === 0 ? FIRST_PAGES : 1
      while (hasMore && (pages-- > 0 || messages.length < SCREENFUL)) {
        const older = await this.#older()
        if (this.signal.aborted) return
        hasMore = older !== null
        messages = [...(older ?? []), ...messages]
      }
    } catch (error) {
      log.error('加载聊天证据失败: ', error)
    }
    const known = new Set<string>()
    const fresh = messages.filter((message) => !known.has(message.localId) && known.add(message.localId))
    this.patch({ messages: fresh, loading: false, hasMore })
  }

  toggle(message: ChatMessage): void {
    const chosen = new Map(this.state.chosen)
    if (!chosen.delete(message.localId)) {
      if (chosen.size >= MAX_CHOSEN) {
        showToast(`最多可选择${MAX_CHOSEN}条聊天记录`)
        return
      }
      chosen.set(message.localId, message)
    }
    this.patch({ chosen })
  }

  get allChosen(): boolean {
    const { messages, chosen } = this.state
    return chosen.size > 0 && chosen.size >= Math.min(messages.length, MAX_CHOSEN)
  }

  /** Chooses all messages; if all are chosen already, chooses none. */
  toggleAll(): void {
    const { messages } = this.state
    const wanted = this.allChosen ? [] : messages.slice(0, MAX_CHOSEN)
    if (wanted.length > 0 && messages.length > MAX_CHOSEN) showToast(`最多可选择${MAX_CHOSEN}条聊天记录`)
    this.patch({ chosen: new Map(wanted.map((message) => [message.localId, message])) })
  }

  /** Gives the chosen messages in the order of the chat. */
  result(): ChatMessage[] {
    return [...this.state.chosen.values()].sort((a, b) => sentTime(a) - sentTime(b))
  }

  /** Gives the next older messages, the oldest first; null at the beginning of the chat. */
  async #older(): Promise<ChatMessage[] | null> {
    const page = await imManager.getHistoryMessages(this.peer, this.#cursor)
    if (!page) throw new Error('The history cannot be read')
    const oldest = page.at(-1)?.sentTime ?? 0
    // Each page begins with the last message of the page before. Nothing older is left when no other message comes.
    if (page.length === 0 || oldest === this.#cursor) return null
    this.#cursor = oldest
    return page.map(parseImMessage).filter(isEvidence).reverse()
  }
}
