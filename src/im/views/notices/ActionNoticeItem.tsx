import { openDynamicDetail } from '~/feed/public'
import { openPersonalHome } from '~/profile/public'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { SexAgeTag } from '~/ui/pictures/SexAgeTag'
import { TimeText } from '~/ui/TimeText'
import type { SingleActionInMessage } from '../../messageTypes/noticeMessages'
import { type ChatMessage, contentOf } from '../../models/ChatMessage'
import { formatRelativeTime } from '../timeTexts'
import css from './notices.module.css'

/** A notice of a like, or of a comment, on one of the user's posts. */
export function ActionNoticeItem({ message }: { message: ChatMessage }) {
  const action = contentOf(message, 'PraiseNotice', 'CommentNotice')
  if (!action) return null
  const praise = message.type === 'PraiseNotice'
  const { targetUserId, postId, comment } = action
  const picture = action.pic || action.videoCover
  return (
    <article className={css.action}>
      <button
        type="button"
        className={css.who}
        onClick={() => targetUserId > 0 && openPersonalHome(targetUserId)}
      >
        <span className={css.portrait}>
          <AvatarView url={action.headPic} {...(praise ? { size: 40, radius: 10 } : { size: 46 })} />
          {!praise && action.authMark && (
            <NetworkImageView url={action.authMark} width={14} height={14} className={css.mark} />
          )}
        </span>
        <span className={css.text}>
          <span className={css.line}>
            <b className={praise ? css.praiser : css.commenter}>{action.nickname}</b>
            <SexAgeTag sex={action.sex} age={action.age} />
            {!praise && action.originalPoster === 'True' && <span className={css.poster}>楼主</span>}
          </span>
          <time className={css.time}>
            <TimeText at={(now) => formatRelativeTime(action.createTime, now)} />
          </time>
        </span>
      </button>
      {praise ? (
        <p className={css.praise}>
          <Icon name="heartFilled" size={16} color="var(--color-primary)" />
          {comment ? '点赞你的评论' : '赞了你的动态'}
        </p>
      ) : (
        <p className={css.comment}>{comment}</p>
      )}
      <button type="button" className={css.post} onClick={() => postId > 0 && openDynamicDetail(postId)}>
        {picture && (
          <NetworkImageView url={picture} width={praise ? 40 : 50} height={praise ? 40 : 50} radius={6} />
        )}
        <span className={praise ? css.praised : css.commented}>{postTextOf(action, praise)}</span>
      </button>
    </article>
  )
}

function postTextOf({ comment, content, videoCover }: SingleActionInMessage, praise: boolean): string {
  return (praise && comment) || content || (videoCover ? '分享视频' : '分享图片')
}
