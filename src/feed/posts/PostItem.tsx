import { memo } from 'react'
import type { Post } from '../models/Post'
import { LikeButton } from './LikeButton'
import { openPostDetail } from './openPost'
import { PostAuthorHeader, PostAvatar } from './PostAuthorHeader'
import css from './PostItem.module.css'
import { PostMedia } from './PostMedia'
import { postLook } from './postLook'
import { postDateLabel, postInfoLine, postTopicText } from './postTexts'
import { TopicChip } from './TopicChip'

interface Props {
  post: Post
  position: number
  /** In a list of one person's posts the day stands in place of the author. */
  isDated?: boolean
  hasChat: boolean
  onLike: (post: Post) => void
}

/** One post in a list. */
export const PostItem = memo(function PostItem({ post, position, isDated, hasChat, onLike }: Props) {
  const topic = postTopicText(post)
  const hasMedia = post.picList.length > 0 || post.videoUrl !== ''
  return (
    <article className={css.post} data-wide={postLook().wide} data-first={position === 0}>
      <button
        type="button"
        className={css.open}
        aria-label={`${post.nickname}的动态`}
        onClick={() => void openPostDetail(post)}
      />
      {isDated ? (
        <time className={css.date}>{postDateLabel(post.postTime)}</time>
      ) : (
        <PostAvatar post={post} />
      )}
      <div className={css.content}>
        {!isDated && <PostAuthorHeader post={post} position={position} hasChat={hasChat} />}
        {post.content && <p className={css.text}>{post.content}</p>}
        {hasMedia && (
          <div className={css.media}>
            <PostMedia post={post} />
          </div>
        )}
        {topic && <TopicChip text={topic} />}
        <footer className={css.foot}>
          <span className={css.info}>{postInfoLine(post)}</span>
          <LikeButton praised={post.hasPraise} count={post.praiseNum} onTap={() => onLike(post)} />
        </footer>
      </div>
    </article>
  )
})
