import { useEffect, useState } from 'react'
import { recordIn } from '~/core/record'
import { userIdProvider } from '~/core/session'
import { openCircleDynamic } from '~/feed/public'
import { type PageHandle, usePage } from '~/navigation/usePage'
import { openReportSubmit } from '~/settings/public'
import { TitledPage } from '~/ui/controls/TitledPage'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { StatusView } from '~/ui/feedback/StatusView'
import { showToast } from '~/ui/feedback/toast'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { Icon } from '~/ui/pictures/Icon'
import { TimeText } from '~/ui/TimeText'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { Post } from '../models/Post'
import { LikeButton } from '../posts/LikeButton'
import { PostAuthorHeader, PostAvatar } from '../posts/PostAuthorHeader'
import { hasMedia, PostMediaAlone } from '../posts/PostMedia'
import { postInfoLine } from '../posts/postTexts'
import { TopicChip } from '../posts/TopicChip'
import { deletePost, deletionFault } from '../state/deletePost'
import { PostDetailNotifier } from '../state/PostDetailNotifier'
import css from './PostDetailPage.module.css'

interface Props {
  postId: number
  /** The post as the list has it, shown until the service has answered. */
  post: unknown
}

const MEDIA_WIDTH = 280

/** The page of a single post, with its whole text and all pictures. */
export default function PostDetailPage({ postId, post: given }: Props) {
  const page = usePage()
  const [detail] = useState(() => new PostDetailNotifier(postId, recordIn(Post, given), page.signal))
  const { post, phase, error } = useWatch(detail)
  const isOwn = useWatch(userIdProvider) === post?.userId
  useEffect(() => {
    void detail.load()
    return detail.followChanges()
  }, [detail])
  const [openMenu] = useGuarded((shown: Post) => showPostMenu(shown, isOwn, page))

  const menu = post && (
    <button type="button" className={css.menu} aria-label="更多" onClick={() => void openMenu(post)}>
      <Icon name="more" />
    </button>
  )
  return (
    <TitledPage title="动态详情" actions={menu}>
      {post ? (
        <PostBody post={post} isOwn={isOwn} onLike={() => void detail.togglePraise()} />
      ) : phase === 'loading' ? (
        <LoadingIndicatorView />
      ) : phase === 'failed' ? (
        <StatusView kind="error" error={error} message="动态加载失败" onButton={() => detail.load()} />
      ) : (
        <StatusView kind="empty" message="动态不存在" />
      )}
    </TitledPage>
  )
}

function PostBody({ post, isOwn, onLike }: { post: Post; isOwn: boolean; onLike: () => void }) {
  const group = post.group ?? post.fixGroup
  return (
    <article className={css.body}>
      <div className={css.author}>
        <PostAvatar post={post} />
        <PostAuthorHeader post={post} hasChat={!isOwn} />
      </div>
      {post.content && <p className={css.text}>{post.content}</p>}
      {hasMedia(post) && <PostMediaAlone post={post} room={MEDIA_WIDTH} />}
      {group && group.groupId > 0 && (
        <TopicChip
          text={group.groupName}
          onTap={() => void openCircleDynamic(group.groupId, group.groupName)}
        />
      )}
      {post.trendTopic && <TopicChip text={post.trendTopic} />}
      <footer className={css.foot}>
        <span className={css.info}>
          <TimeText at={(now) => postInfoLine(post, now)} />
        </span>
        <LikeButton praised={post.hasPraise} count={post.praiseNum} onTap={onLike} />
      </footer>
    </article>
  )
}

const showPostMenu = (post: Post, isOwn: boolean, page: PageHandle): Promise<void> =>
  showActionSheet(
    [
      isOwn
        ? { text: '删除', highlighted: true, action: () => deleteOwnPost(post.postId, page) }
        : { text: '举报', action: () => openReportSubmit(post.userId) },
    ],
    { showCancel: true, signal: page.signal },
  )

async function deleteOwnPost(postId: number, { signal, pop }: PageHandle): Promise<void> {
  if (!(await showConfirmDialog('确定删除此条动态？', { title: '提示', signal }))) return
  try {
    await deletePost(postId)
  } catch (error) {
    tellFailure(error, deletionFault(error))
    return
  }
  if (signal.aborted) return
  showToast('删除成功')
  pop(true)
}
