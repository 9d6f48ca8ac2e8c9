import { Notifier } from '~/core/Notifier'
import { userScope } from '~/core/userScope'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { saveChatDraft, takeChatDraft } from '~/im/conversations/drafts'
import { platform } from '~/platform/current'
import { cutToLength, deleteBackward, type Edited, insertText } from './editText'

/** A pause in writing after which the draft is kept: an app can be gone without a word. */
const PAUSE_MS = 400

export type ChatPanel = 'none' | 'emoji'

interface ChatInputState extends Edited {
  readonly panel: ChatPanel
  /** The button for talking stands in the place of the text. */
  readonly voiceMode: boolean
}

/** What the user is about to send, and with what: the text, the emoji panel or the voice. */
export class ChatInput extends Notifier<ChatInputState> {
  readonly #restored: string
  readonly #session = userScope.signal
  readonly #stopListening: () => void
  #pause: ReturnType<typeof setTimeout> | undefined

  constructor(readonly targetId: string) {
    const text = takeChatDraft(targetId) ?? ''
    super({ text, start: text.length, end: text.length, panel: 'none', voiceMode: false })
    this.#restored = text
    const stopKeeping = this.subscribe(({ text }, before) => text !== before.text && this.#keepSoon())
    const stopFollowing = platform.lifecycle.subscribe((state) => state === 'hidden' && this.#keepDraft())
    this.#stopListening = () => {
      stopKeeping()
      stopFollowing()
    }
    if (text) this.#keepSoon()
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
    this.#keepDraft()
  }

  /** The chat closes: its draft stays, and the conversation's row tells of it. */
  close(): void {
    this.#stopListening()
    this.#keepDraft()
    const { text } = this.state
    if (text === this.#restored || this.#session.aborted) return
    setTimeout(() => void conversationList().refreshConversation(this.targetId))
  }

  #keepSoon(): void {
    clearTimeout(this.#pause)
    this.#pause = setTimeout(() => this.#keepDraft(), PAUSE_MS)
  }

  /** After a logout there is nobody whose draft it could be. */
  #keepDraft(): void {
    clearTimeout(this.#pause)
    if (this.#session.aborted) return
    void saveChatDraft(this.targetId, this.state.text)
  }
}
