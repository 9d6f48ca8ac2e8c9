import { feedApi } from '../feedApi'
import { postChanges } from '../models/PostChange'

/** Deletes a post of the user's; it leaves all lists. */
export async function deletePost(postId: number): Promise<void> {
  try {
    await feedApi.deletePost({ postId })
  } catch (error) {
    // The answer may have been lost, or that of an earlier try. Only the service knows, so no answer tells nothing.
    const { post } = await feedApi.fetchPostDetail({ postId }).catch(() => Promise.reject(error))
    if (post) throw error
  }
  postChanges().publishDeleted(postId)
}
