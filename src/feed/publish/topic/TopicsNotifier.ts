import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { feedApi } from '../../feedApi'
import type { PostGroup } from '../../models/PostGroup'

/** The topics that a new post can belong to. */
export class TopicsNotifier extends Notifier<readonly PostGroup[]> {
  constructor(private readonly page: AbortSignal) {
    super([])
  }

  /** Loads the topics without telling of a failure; tries again when the network is back. */
  start(): void {
    this.#load().catch(() => {
      moments.networkBack.add(() => this.start(), { once: true, signal: this.page })
    })
  }

  /** Loads the topics for a user who wants to see them. Resolves with false, after a toast, when there are none. */
  async askFor(): Promise<boolean> {
    try {
      if (this.state.length === 0) await this.#load()
      if (this.state.length === 0) showToast('暂无可选话题')
    } catch (error) {
      tellFailure(error, '话题加载失败，请稍后重试', this.page)
    }
    return this.state.length > 0
  }

  async #load(): Promise<void> {
    const { list } = await feedApi.fetchGroupChoices({}, { signal: this.page })
    this.publish(list)
  }
}
