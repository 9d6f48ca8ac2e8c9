import { keepSoon } from '~/core/keepSoon'
import { Value } from '~/core/Notifier'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showLoadingOverlay } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { clearDraft, readDraft, saveDraft } from './PublishDraft'
import type { PublishForm } from './PublishForm'
import type { PublishFormNotifier } from './PublishFormNotifier'
import { findSentPost, sentPosts, tellForm } from './sentPosts'

/** Restores, stores and deletes the draft of a post while the user writes. */
export class DraftKeeper {
  /** True once the form holds the stored draft, if any. A draft that the user hasn't seen is never deleted. */
  #isInForm = false

  constructor(private readonly form: PublishFormNotifier) {}

  /** Puts the stored draft into the form, unless the user has begun to write. From then on stores each change. */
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
    // Stored at each change: phones end apps without warning, also while the camera or albums are open.
    const keep = () => {
      if (this.#isInForm && this.form.edited) void saveDraft(this.form.state)
    }
    this.form.subscribe(keepSoon(keep, page), { signal: page })
  }

  /** Asks a user who has entered something whether to keep it as a draft. Gives whether they leave the page. */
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

  /** Deletes the stored draft, once the post is published or given up. */
  async discard(): Promise<void> {
    if (!this.#isInForm) return
    this.#isInForm = false
    await clearDraft()
  }
}

/** Whether the draft was published and only the answer was lost. False if this is unknown: the draft then stays. */
async function wasPublished(draft: Partial<PublishForm>, page: AbortSignal): Promise<boolean> {
  const form = { content: '', images: [], film: null, ...draft }
  const [sent] = sentPosts.of(form)
  // What the user has changed since then is in the draft alone.
  if (sent?.form !== tellForm(form)) return false
  const wait = new AbortController()
  const overlay = showLoadingOverlay(new Value({ text: '请稍后...', onCancel: () => wait.abort() }), page)
  try {
    if (!(await findSentPost(sent, AbortSignal.any([page, wait.signal])))) return false
    await sentPosts.remove(sent)
    return true
  } catch {
    return false
  } finally {
    overlay.close()
  }
}
