import { openChat } from '~/chat/public'
import { openDynamicDetail } from '~/feed/public'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { openVideoPreview } from '~/media/public'
import { playerSlot } from '~/media/video/PlayerSlot'
import { normalizeCdnUrl } from '~/net/cdn'
import type { Post } from '../models/Post'

/** Opens a chat with the author of a post; the first message quotes the post. */
export const openChatWithPostQuote = ({ postId, userId, nickname, videoUrl, ...post }: Post) =>
  openChat(String(userId), {
    nickname,
    quoteInfo: ChatQuoteInfo.make({
      quoteType: 'Post',
      postId,
      postType: videoUrl ? 'Video' : 'Pic',
      content: post.content,
      pic: (videoUrl ? post.videoCover : post.picList[0]?.pic) ?? '',
      userId,
    }),
  })

// The next two functions free the player that all lists share, since the page that they open may need it.

export function openPostDetail(post: Post) {
  playerSlot.release()
  return openDynamicDetail(post.postId, post)
}

export function openPostVideo({ videoUrl, videoCover }: Post) {
  playerSlot.release()
  return openVideoPreview(normalizeCdnUrl(videoUrl), normalizeCdnUrl(videoCover))
}
