import { ApiError } from '~/net/ApiError'
import { feedApi } from '../feedApi'
import { postChanges } from '../models/PostChange'

/** Thrown when neither the answer to the deletion nor the later question about the post has got through. */
class UnknownDeletionError extends Error {
  override message = '网络异常，暂时无法确认动态是否已删除'
}

/** What the user reads when `deletePost` has failed. */
export const deletionFault = (error: unknown): string =>
  error instanceof UnknownDeletionError ? error.message : '删除失败'

/** Deletes one of the user's posts, which then disappears from all lists. */
export async function deletePost(postId: number): Promise<void> {
  try {
    await feedApi.deletePost({ postId })
  } catch (error) {
    // An answer may have been lost, now or at an earlier try. Only the service knows whether the post is still there.
    const { post } = await feedApi.fetchPostDetail({ postId }).catch((cause) => {
      throw error instanceof ApiError ? error : new UnknownDeletionError(undefined, { cause })
    })
    if (post) throw error
  }
  postChanges().publishDeleted(postId)
}
