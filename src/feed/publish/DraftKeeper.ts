import { throttled } from '~/core/throttled'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { hideLoadingOverlay, showLoadingOverlay } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { clearDraft, readDraft, saveDraft } from './PublishDraft'
import type { PublishForm } from './PublishForm'
import type { PublishFormNotifier } from './PublishFormNotifier'
import { findSentPost, sentPosts } from './sentPosts'

const KEEP_MS = 500

/** What becomes of the stored draft while a post is written. */
export class DraftKeeper {
  /** The draft is in the form, or there was none. One that the user has not seen is never removed. */
  #isInForm = false

  constructor(private readonly form: PublishFormNotifier) {}

  /** The form goes on with the stored draft, if nothing has been entered by then. */
  async restore(page: AbortSignal): Promise<void> {
    const kept = await readDraft()
    const draft = kept && (await wasPublished(kept, page)) ? null : kept
    if (page.aborted) return
    if (kept && !draft) {
      await clearDraft()
      showToast('上次的动态已经发布成功')
    }
    const { topic: own } = this.form.state
    this.#isInForm = !draft || this.form.fill(own ? { ...draft, topic: own } : draft)
    // Phones end apps without a word, also while their camera or albums are open.
    const keep = () => {
      if (this.#isInForm && this.form.edited) void saveDraft(this.form.state)
    }
    this.form.subscribe(throttled(keep, KEEP_MS, page), { signal: page })
  }

  /** Whether the user leaves: who has entered something says first what shall become of it. */
  async leave(page: AbortSignal): Promise<boolean> {
    if (this.form.edited) {
      const keep = await showConfirmDialog('退出当前页面后，已编辑内容将会丢失，是否先保存为草稿？', {
        title: '是否保存草稿？',
        confirmText: '保存',
        cancelText: '不保存',
        dismissible: false,
        signal: page,
      })
      if (keep === undefined) return false
      if (keep) {
        await saveDraft(this.form.state)
        return true
      }
    }
    await this.discard()
    return true
  }

  /** The post is published, or given up. */
  async discard(): Promise<void> {
    if (!this.#isInForm) return
    this.#isInForm = false
    await clearDraft()
  }
}

/** The post went out, and only its answer was lost. While that can't be learned, the user goes on with the draft. */
async function wasPublished(draft: Partial<PublishForm>, page: AbortSignal): Promise<boolean> {
  const [sent] = sentPosts.of({ images: draft.images ?? [], film: draft.film ?? null })
  if (!sent) return false
  const wait = new AbortController()
  showLoadingOverlay('请稍后...', () => wait.abort())
  try {
    if (!(await findSentPost(sent, AbortSignal.any([page, wait.signal])))) return false
    await sentPosts.remove(sent)
    return true
  } catch {
    return false
  } finally {
    hideLoadingOverlay()
  }
}
