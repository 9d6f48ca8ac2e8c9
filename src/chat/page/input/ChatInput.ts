import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { userScope } from '~/core/userScope'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { conversationDraftOf, saveChatDraft, sentIdsOfDraft } from '~/im/conversations/drafts'
import { eventBus } from '~/im/events/eventBus'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { platform } from '~/platform/current'
import type { ImConversationChange } from '~/platform/im'
import { showToast } from '~/ui/feedback/toast'
import { cutToLength, deleteBackward, type Edited, insertText, MAX_LENGTH } from './editText'

/** The pause in writing after which the draft is stored: the app may be closed at any moment. */
const PAUSE_MS = 400

type ChatPanel = 'none' | 'emoji'

interface ChatInputState extends Edited {
  readonly panel: ChatPanel
  /** Whether the press-to-talk button is shown in place of the text field. */
  readonly voiceMode: boolean
}

/**
 * The text that the user is writing, and whether the emoji panel or the voice button is open. The text begins with the
 * stored draft. React may make several inputs and use only one, so nothing is stored or listened to before `open`.
 */
export class ChatInput extends Notifier<ChatInputState> {
  /** The text that was stored last. */
  #kept: string
  /** The draft that was found at the beginning; "" once the user has written. */
  #found: string
  readonly #foundSentIds: string[]
  readonly #session = userScope.signal
  #pause: ReturnType<typeof setTimeout> | undefined

  constructor(readonly targetId: string) {
    const text = conversationDraftOf(targetId) ?? ''
    super({ text, start: text.length, end: text.length, panel: 'none', voiceMode: false })
    this.#kept = text
    this.#found = text
    this.#foundSentIds = sentIdsOfDraft(targetId)
  }

  /**
   * Stores the draft from time to time while the chat is open. The returned function closes it: the draft is
   * stored, and the list of conversations shows it.
   */
  open(): () => void {
    const before = this.state.text
    const stops = [
      platform.lifecycle.subscribe((state) => state === 'hidden' && this.keepDraft()),
      moments.loginLost.add(() => this.keepDraft()),
      eventBus.subscribe('conversationChanged', (change) => this.#dropDeleted(change)),
    ]
    return () => {
      for (const stop of stops) stop()
      this.keepDraft()
      if (this.state.text === before || this.#session.aborted) return
      setTimeout(() => void conversationList().refreshConversation(this.targetId))
    }
  }

  /** Takes the text as the user has edited it. `cut` is false while an input method still puts characters together. */
  write(edited: Edited, cut = true): void {
    const kept = cut ? cutToLength(edited) : edited
    this.#edit(kept)
    if (kept.text !== edited.text) showToast(`最多输入${MAX_LENGTH}个字`)
  }

  select(start: number, end: number): void {
    if (start !== this.state.start || end !== this.state.end) this.patch({ start, end })
  }

  insert(piece: string): void {
    this.#edit(insertText(this.state, piece))
  }

  deleteBackward(): void {
    this.#edit(deleteBackward(this.state))
  }

  #edit(edited: Edited): void {
    this.#found = ''
    this.patch(edited)
    clearTimeout(this.#pause)
    this.#pause = setTimeout(() => this.keepDraft(), PAUSE_MS)
  }

  toggleVoice(): void {
    this.patch({ voiceMode: !this.state.voiceMode, panel: 'none' })
  }

  toggleEmoji(): void {
    const { voiceMode, panel } = this.state
    this.patch({ voiceMode: false, panel: voiceMode || panel === 'none' ? 'emoji' : 'none' })
  }

  /** Closes the open panel; false when none was open. */
  closePanel(): boolean {
    if (this.state.panel === 'none') return false
    this.patch({ panel: 'none' })
    return true
  }

  /** Empties the input after its text was sent. */
  clear(): void {
    this.#found = ''
    this.patch({ text: '', start: 0, end: 0, panel: 'none' })
    this.keepDraft()
  }

  /** Empties the input after the chat was deleted, and its draft with it. */
  #dropDeleted({ targetId, clearedUntil }: ImConversationChange): void {
    if (targetId === this.targetId && clearedUntil !== undefined) this.clear()
  }

  /**
   * Removes from the found draft what is in the chat already. Only the messages' ids count, since the user may have
   * written the same text once more.
   */
  dropSentDraft(messages: readonly ChatMessage[]): void {
    let text = this.#found
    for (const id of this.#foundSentIds) {
      const sent = messages.find(({ localId }) => localId === id)?.content
      if (typeof sent === 'string' && text.startsWith(sent)) text = text.slice(sent.length + 1)
    }
    if (text === this.#found) return
    this.#found = ''
    this.patch({ text, start: text.length, end: text.length })
    this.keepDraft()
  }

  /** Stores the draft, but not after a logout, when it would belong to nobody. */
  keepDraft(): void {
    clearTimeout(this.#pause)
    const { text } = this.state
    if (text === this.#kept || this.#session.aborted) return
    this.#kept = text
    void saveChatDraft(this.targetId, text)
  }
}
