import { memo } from 'react'
import { useHasPictures } from '~/ui/lists/ScrollSpeed'
import { TimeText } from '~/ui/TimeText'
import type { Post } from '../models/Post'
import { LikeButton } from './LikeButton'
import { openPostDetail } from './openPost'
import { PostAuthorHeader, PostAvatar } from './PostAuthorHeader'
import css from './PostItem.module.css'
import { hasMedia, PostMedia } from './PostMedia'
import { postLook } from './postLook'
import { postDateLabel, postInfoLine, postTopicText } from './postTexts'
import { TopicChip } from './TopicChip'

interface Props {
  post: Post
  position: number
  /** Shows the day in place of the author, for a list of one person's posts. */
  isDated?: boolean
  hasChat: boolean
  onLike: (post: Post) => void
}

/** How many posts fill a screen; they are drawn at once when the list opens. */
const FIRST = 4

/**
 * A post in a list. While it passes fast, only its words are drawn, at its final height. Its media and all other parts
 * follow in two steps, each in a frame of its own: drawing a whole post at once would hold up a slow phone.
 */
export const PostItem = memo(function PostItem({ post, position, isDated, hasChat, onLike }: Props) {
  const atOnce = position < FIRST
  const isWhole = useHasPictures(!atOnce)
  const { wide, avatar, like } = postLook()
  const topic = postTopicText(post)
  return (
    <article className={css.post} data-wide={wide} data-first={position === 0}>
      {isWhole && (
        <button
          type="button"
          className={css.open}
          aria-label={`${post.nickname}的动态`}
          onClick={() => void openPostDetail(post)}
        />
      )}
      {isDated ? (
        <time className={css.date}>
          <TimeText at={(now) => postDateLabel(post.postTime, now)} />
        </time>
      ) : isWhole ? (
        <PostAvatar post={post} />
      ) : (
        <span className={css.noAvatar} style={{ width: avatar, height: avatar }} />
      )}
      <div className={css.content}>
        {!isDated &&
          (isWhole ? (
            <PostAuthorHeader post={post} position={position} hasChat={hasChat} />
          ) : (
            <b className={css.noAuthor}>{post.nickname}</b>
          ))}
        {post.content && <p className={css.text}>{post.content}</p>}
        {hasMedia(post) && (
          <div className={css.media}>
            <PostMedia post={post} atOnce={atOnce} />
          </div>
        )}
        {topic && (isWhole ? <TopicChip text={topic} /> : <div className={css.noTopic} />)}
        {isWhole ? (
          <footer className={css.foot}>
            <span className={css.info}>
              <TimeText at={(now) => postInfoLine(post, now)} />
            </span>
            <LikeButton praised={post.hasPraise} count={post.praiseNum} onTap={() => onLike(post)} />
          </footer>
        ) : (
          <div style={{ height: like.row.height }} />
        )}
      </div>
    </article>
  )
})
