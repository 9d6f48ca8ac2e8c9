import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { post } from '~/net/endpoint'
import { FastReplyBean, type QuickReplyBean } from './FastReplyBean'

const api = {
  own: post('social/friend/quickReply/list', FastReplyBean),
  hot: post('social/friend/quickReply/hot', FastReplyBean),
  add: post('social/friend/quickReply/add').takes<{ content: string }>(),
  delete: post('social/friend/quickReply/delete').takes<{ replyId: number }>(),
}

interface QuickReplyState {
  readonly isLoading: boolean
  /** The reason for which the last load failed; null when it has not. */
  readonly error: unknown
  /** The user's greetings; null before they have been loaded. */
  readonly own: readonly QuickReplyBean[] | null
  /** Topics that many people talk about these days; null before they have been loaded. */
  readonly hot: readonly QuickReplyBean[] | null
}

/** The texts that the user can send with one tap. */
export class QuickReplyNotifier extends Notifier<QuickReplyState> {
  #asked = 0

  constructor(private readonly signal: AbortSignal) {
    super({ isLoading: false, error: null, own: null, hot: null })
  }

  /** Loads all texts. Never rejects: `error` tells of a failure. */
  async load(): Promise<void> {
    if (this.state.isLoading) return
    this.patch({ isLoading: true, error: null })
    await this.#try(async () => {
      await this.#loadOwn()
      const { list } = await api.hot({}, { signal: this.signal })
      this.patch({ hot: list })
    })
    this.patch({ isLoading: false })
  }

  /** Adds a greeting. Rejects when the service doesn't take it. */
  async add(content: string): Promise<void> {
    await api.add({ content }, { signal: this.signal })
    await this.#loadChanged()
  }

  /** Deletes a greeting. Rejects when the service doesn't. */
  async delete(replyId: number): Promise<void> {
    await api.delete({ replyId }, { signal: this.signal })
    await this.#loadChanged()
  }

  /** Loads the user's greetings. An answer that comes after that to a later request is out of date, and is dropped. */
  async #loadOwn(): Promise<void> {
    const asked = ++this.#asked
    const { list } = await api.own({}, { signal: this.signal })
    if (asked === this.#asked) this.patch({ own: list })
  }

  /** Loads them after a change. Where that fails, the old ones go: the list then says why, and offers another try. */
  async #loadChanged(): Promise<void> {
    const loading = this.#loadOwn()
    const asked = this.#asked
    await loading.catch((error) => asked === this.#asked && this.patch({ own: null, error }))
  }

  async #try(load: () => Promise<unknown>): Promise<void> {
    try {
      await load()
    } catch (error) {
      this.patch({ error })
    }
  }
}

export const quickReplies = perUser((signal) => new QuickReplyNotifier(signal))
