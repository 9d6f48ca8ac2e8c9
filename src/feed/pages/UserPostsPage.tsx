import { useEffect, useState } from 'react'
import { userIdProvider } from '~/core/session'
import { titleOfPosts } from '~/feed/public'
import { usePage } from '~/navigation/usePage'
import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import { PostListView } from '../posts/PostListView'
import { FloatingPublishButton } from '../square/PublishButtons'
import { userPosts } from '../state/pageLists'
import { BUTTON_ROOM, ButtonHiding } from './ButtonHiding'
import { writePost } from './writePost'

interface Props {
  /** The id of the author; null means the logged-in user. */
  userId: number | null
  nickname: string
  isSelf: boolean
}

/** The page with the posts of one person. */
export default function UserPostsPage({ userId, nickname, ...opened }: Props) {
  const me = useWatch(userIdProvider)
  const isSelf = userId === null || (me === null ? opened.isSelf : userId === me)
  const author = userId ?? me
  return (
    <TitledPage title={titleOfPosts({ isSelf, nickname })}>
      {author === null ? (
        <StatusView kind="empty" message="请先登录" />
      ) : (
        <Posts key={author} author={author} isSelf={isSelf} />
      )}
    </TitledPage>
  )
}

function Posts({ author, isSelf }: { author: number; isSelf: boolean }) {
  const { signal } = usePage()
  const [list] = useState(() => userPosts(author, signal))
  useEffect(() => list.followChanges(), [list])
  const [hiding] = useState(() => new ButtonHiding())
  const hidden = useWatch(hiding)
  return (
    <>
      <PostListView
        list={list}
        isDated
        empty={
          <StatusView
            kind="empty"
            message={isSelf ? '你还没有发布过动态' : 'TA还没有发布过动态'}
            buttonText="重新加载"
            onButton={() => list.refresh()}
          />
        }
        failed={isSelf ? '我的动态加载失败' : '动态加载失败'}
        end="没有更多数据了"
        bottom={isSelf ? BUTTON_ROOM : 16}
        onScroll={(offset) => hiding.scrolled(offset)}
      />
      {isSelf && <FloatingPublishButton hidden={hidden} onTap={() => void writePost(list)} />}
    </>
  )
}
