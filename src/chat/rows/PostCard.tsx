import { parseDecimal } from '~/core/json'
import { openDynamicDetail } from '~/feed/public'
import { contentOf } from '~/im/models/ChatMessage'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { MessageViewProps } from './MessageActions'
import css from './PostCard.module.css'

/** A shared post; a tap opens it. */
export function PostCard({ message }: MessageViewProps) {
  const post = contentOf(message, 'Dynamic')
  if (!post) return null
  const postId = parseDecimal(post.dynamicId) ?? 0
  return (
    <button
      type="button"
      className={css.card}
      data-own={message.sdkMessage.direction === 'send'}
      disabled={postId < 1}
      onClick={() => void openDynamicDetail(postId)}
    >
      {post.coverUrl && <NetworkImageView url={post.coverUrl} width={54} height={54} radius={8} />}
      <span className={css.text}>
        <b>分享动态</b>
        <span className={css.words}>{post.content || '查看内容'}</span>
      </span>
      <Icon name="forward" size={16} color="var(--color-icon)" />
    </button>
  )
}
