import { afterPaint } from '~/core/afterPaint'
import { currentMainTabProvider, messageTabReselectCount } from '~/core/appState'
import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { conversationList } from '../conversations/ConversationListNotifier'
import type { ConversationPreview } from '../decode/buildConversationPreview'

type Rows = readonly ConversationPreview[]

const STAY_MS = 1000
/** Nobody who has seen the rows move touches one of them sooner. So long they also rest after a touch. */
const TOO_SOON_MS = 500

/**
 * The conversations as the list shows them. While others write, their rows change at once, but move only now and then,
 * and never under a finger. A touch that comes too soon after that counts for whoever stood there before.
 */
export class SteadyOrder extends Notifier<Rows> {
  #movedAt = -Infinity
  /** When the user could see that the rows had moved; Infinity until then, which takes long on a slow phone. */
  #paintedAt = -Infinity
  /** The rows that the user saw before that. */
  #before: Rows = []
  /** When the finger has left the list; Infinity while it is there. */
  #leftAt = -Infinity
  /** The rows that the finger has touched, and those that stood in their places when the user looked. */
  #touched: Rows = []
  #seen: Rows = []
  #isAway = false
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly list: Notifier<{ readonly conversations: Rows }>,
    signal: AbortSignal,
  ) {
    super(list.state.conversations)
    list.subscribe(
      ({ conversations }, previous) => {
        if (conversations !== previous.conversations) this.#follow()
      },
      { signal },
    )
    signal.addEventListener('abort', () => clearTimeout(this.#timer), { once: true })
    for (const tab of [currentMainTabProvider(), messageTabReselectCount()]) {
      tab.subscribe(() => this.#renew(), { signal })
    }
  }

  /** A finger has come down on the list. A slow phone tells of it long after. */
  touch(at = performance.now()): void {
    this.#leftAt = Infinity
    this.#touched = this.state
    this.#seen = at - this.#paintedAt < TOO_SOON_MS ? this.#before : this.state
  }

  /** The finger leaves the list; its click is still to come. */
  release(): void {
    if (this.#leftAt < Infinity) return
    this.#leftAt = performance.now()
    this.#follow()
  }

  /** Whether the first conversation is scrolled out at the top: until it is back, all rows stay. */
  scroll(isAway: boolean): void {
    if (isAway === this.#isAway) return
    this.#isAway = isAway
    this.#follow()
  }

  /** The conversation that the user means by a click on a row, or on a cell among the pinned ones. */
  meant(row: ConversationPreview, isPinned = false): ConversationPreview {
    // Keys and screen readers click without a touch.
    if (performance.now() - this.#leftAt >= TOO_SOON_MS) return row
    const shown = (rows: Rows) => (isPinned ? pinnedOf(rows) : rows)
    const seen = shown(this.#seen)[shown(this.#touched).findIndex(isOf(row))]
    return (seen && this.state.find(isOf(seen))) ?? row
  }

  #follow(): void {
    clearTimeout(this.#timer)
    const wait = Math.max(this.#movedAt + STAY_MS, this.#leftAt + TOO_SOON_MS) - performance.now()
    const mayMove = wait <= 0 && !this.#isAway
    this.#show(mayMove ? this.list.state.conversations : this.#kept())
    if (wait > 0 && wait < Infinity) this.#timer = setTimeout(() => this.#follow(), wait)
  }

  /** The newest rows in the order that is shown. Older ones come in at the end, since the list loads in pages. */
  #kept(): Rows {
    const { conversations } = this.list.state
    const newest = new Map(conversations.map((row) => [row.conversation.targetId, row]))
    const kept = this.state.flatMap((row) => newest.get(row.conversation.targetId) ?? [])
    const known = new Set(kept)
    return [...kept, ...conversations.slice(conversations.findLastIndex((row) => known.has(row)) + 1)]
  }

  #show(rows: Rows): void {
    if (this.state.some((row, index) => rows[index] && !isOf(row)(rows[index]))) {
      if (this.#paintedAt < Infinity) this.#before = this.state
      this.#movedAt = performance.now()
      this.#paintedAt = Infinity
      afterPaint(() => {
        this.#paintedAt = performance.now()
      })
    }
    this.publish(rows)
  }

  /** Shows the newest order at once to a user who comes to the list or asks for it. Their next touch means what they see. */
  #renew(): void {
    this.#before = this.list.state.conversations
    this.#movedAt = performance.now()
    this.publish(this.#before)
  }
}

const isOf =
  ({ conversation: { targetId } }: ConversationPreview) =>
  ({ conversation }: ConversationPreview) =>
    conversation.targetId === targetId

export const pinnedOf = (rows: Rows): Rows => rows.filter(({ conversation }) => conversation.top)

export const steadyOrder = perUser((signal) => new SteadyOrder(conversationList(), signal))
