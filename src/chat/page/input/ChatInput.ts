import { Notifier } from '~/core/Notifier'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { myUserId } from '~/im/decode/parseImMessage'
import { platform } from '~/platform/current'
import { clearChatDraft, saveChatDraft, takeChatDraft } from '../../drafts'
import { cutToLength, deleteBackward, type Edited, insertText } from './editText'

export type ChatPanel = 'none' | 'emoji'

export interface ChatInputState extends Edited {
  readonly panel: ChatPanel
  /** The button for talking stands in the place of the text. */
  readonly voiceMode: boolean
}

/** What the user is about to send, and with what: the text, the emoji panel or the voice. */
export class ChatInput extends Notifier<ChatInputState> {
  readonly #restored: string
  readonly #owner = myUserId()
  readonly #stopListening: () => void
  #isKept = false

  constructor(readonly targetId: string) {
    const text = takeChatDraft(targetId) ?? ''
    super({ text, start: text.length, end: text.length, panel: 'none', voiceMode: false })
    this.#restored = text
    // An app in the background may never come back.
    this.#stopListening = platform.lifecycle.subscribe((state) => state === 'hidden' && this.#keepDraft())
  }

  /** The user has written. `cut` is false while an input method still puts characters together. */
  write(edited: Edited, cut = true): void {
    this.patch(cut ? cutToLength(edited) : edited)
  }

  select(start: number, end: number): void {
    if (start !== this.state.start || end !== this.state.end) this.patch({ start, end })
  }

  insert(piece: string): void {
    this.patch(insertText(this.state, piece))
  }

  deleteBackward(): void {
    this.patch(deleteBackward(this.state))
  }

  toggleVoice(): void {
    this.patch({ voiceMode: !this.state.voiceMode, panel: 'none' })
  }

  toggleEmoji(): void {
    const { voiceMode, panel } = this.state
    this.patch({ voiceMode: false, panel: voiceMode || panel === 'none' ? 'emoji' : 'none' })
  }

  /** False when none was open. */
  closePanel(): boolean {
    if (this.state.panel === 'none') return false
    this.patch({ panel: 'none' })
    return true
  }

  /** The text has been sent. */
  clear(): void {
    this.patch({ text: '', start: 0, end: 0, panel: 'none' })
    if (this.#isKept) void clearChatDraft(this.targetId)
    this.#isKept = false
  }

  /** The chat closes: its draft stays, and the conversation's row tells of it. */
  close(): void {
    this.#stopListening()
    this.#keepDraft()
    const { text } = this.state
    if (text === this.#restored || this.#owner !== myUserId()) return
    setTimeout(() => void conversationList().refreshConversation(this.targetId))
  }

  /** After a logout there is nobody whose draft it could be. */
  #keepDraft(): void {
    if (this.#owner === null || this.#owner !== myUserId()) return
    this.#isKept = true
    void saveChatDraft(this.targetId, this.state.text)
  }
}
