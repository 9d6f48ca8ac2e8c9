import { userIdProvider } from '~/core/session'
import { popupQueue } from '~/navigation/PopupQueue'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import type { Post } from '../models/Post'
import { deletePost, deletionFault } from '../state/deletePost'
import { draftPaths } from './PublishDraft'
import { findSentPost, type SentPost, sentPosts } from './sentPosts'

/** Names the turn for publishing a post. Two users may share a browser, so each has a turn of their own. */
export const turnOfPublishing = () => `post of ${userIdProvider.state}`

/**
 * Looks for posts that the user has given up after their answers were lost. Tells the user of those that are public all
 * the same, and offers to delete them.
 */
export async function askAboutSentPosts(signal: AbortSignal): Promise<void> {
  for (const sent of sentPosts.all()) {
    try {
      if (!(await isGivenUp(sent))) continue
      const post = await findSentPost(sent, signal)
      if (post) offerDeletion(sent, post)
      else await sentPosts.remove(sent)
    } catch (error) {
      if (signal.aborted) return
      log.error('A post that was sent is still unknown', error)
    }
  }
}

/** Whether the user has given the post up: neither the draft nor an open form, in any window, is still about it. */
const isGivenUp = async ({ id, path }: SentPost) =>
  !(await platform.turns.isTaken(turnOfPublishing())) &&
  sentPosts.all().some((one) => one.id === id) &&
  !draftPaths().includes(path)

function offerDeletion(sent: SentPost, { postId, content }: Post): void {
  popupQueue().remove(sent.id)
  popupQueue().enqueue({
    order: 5,
    name: sent.id,
    async show(signal) {
      if (!(await isGivenUp(sent))) return
      const question = `之前放弃发布的动态其实已经发出去了${content && `：“${content}”`}。要删除吗？`
      const options = { confirmText: '删除', cancelText: '保留', dismissible: false, signal }
      const deletes = await showConfirmDialog(question, options)
      if (deletes === undefined) return
      try {
        if (deletes) await deletePost(postId)
        await sentPosts.remove(sent)
        if (deletes) showToast('删除成功')
      } catch (error) {
        tellFailure(error, deletionFault(error))
      }
    },
  })
}
