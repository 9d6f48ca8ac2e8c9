import { Notifier } from '~/core/Notifier'
import { userScope } from '~/core/userScope'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { conversationDraftOf, saveChatDraft } from '~/im/conversations/drafts'
import { platform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'
import { cutToLength, deleteBackward, type Edited, insertText, MAX_LENGTH } from './editText'

/** A pause in writing after which the draft is kept: an app can be gone without a word. */
const PAUSE_MS = 400
const TOAST_MS = 2000

export type ChatPanel = 'none' | 'emoji'

interface ChatInputState extends Edited {
  readonly panel: ChatPanel
  /** The button for talking stands in the place of the text. */
  readonly voiceMode: boolean
}

/**
 * What the user is about to send, and with what: the text, the emoji panel or the voice. It begins with the
 * stored draft. A view may make several and use one, so nothing is stored or followed before `open`.
 */
export class ChatInput extends Notifier<ChatInputState> {
  /** What the store has of the text. */
  #kept: string
  readonly #session = userScope.signal
  #toldAt = -TOAST_MS
  #pause: ReturnType<typeof setTimeout> | undefined

  constructor(readonly targetId: string) {
    const text = conversationDraftOf(targetId) ?? ''
    super({ text, start: text.length, end: text.length, panel: 'none', voiceMode: false })
    this.#kept = text
  }

  /**
   * Keeps the draft while the chat is shown. The returned function ends that: the draft stays, and the
   * conversation's row tells of it.
   */
  open(): () => void {
    const before = this.state.text
    const stop = platform.lifecycle.subscribe((state) => state === 'hidden' && this.#keepDraft())
    return () => {
      stop()
      this.#keepDraft()
      if (this.state.text === before || this.#session.aborted) return
      setTimeout(() => void conversationList().refreshConversation(this.targetId))
    }
  }

  /** The user has written. `cut` is false while an input method still puts characters together. */
  write(edited: Edited, cut = true): void {
    const kept = cut ? cutToLength(edited) : edited
    this.#edit(kept)
    if (kept.text !== edited.text) this.#tellOfCut()
  }

  /** Once while the toast stands, however fast the user types on. */
  #tellOfCut(): void {
    if (performance.now() - this.#toldAt < TOAST_MS) return
    this.#toldAt = performance.now()
    showToast(`最多输入${MAX_LENGTH}个字`, TOAST_MS)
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
    this.patch(edited)
    clearTimeout(this.#pause)
    this.#pause = setTimeout(() => this.#keepDraft(), PAUSE_MS)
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
    this.#keepDraft()
  }

  /** After a logout there is nobody whose draft it could be. */
  #keepDraft(): void {
    clearTimeout(this.#pause)
    const { text } = this.state
    if (text === this.#kept || this.#session.aborted) return
    this.#kept = text
    void saveChatDraft(this.targetId, text)
  }
}
