import { useEffect, useState } from 'react'
import { shell } from '~/core/shell'
import { usePage } from '~/navigation/usePage'
import { StatusView } from '~/ui/feedback/StatusView'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { PostListView } from '../posts/PostListView'
import { FloatingPublishButton } from '../square/PublishButtons'
import { circlePosts } from '../state/pageLists'
import { BUTTON_ROOM, ButtonHiding } from './ButtonHiding'
import { CircleBackground, CircleInfo } from './CircleHeader'
import css from './CirclePostsPage.module.css'
import { writePost } from './writePost'

interface Props {
  groupId: number
  /** The name known when the page was opened. Replaced by the service's once that is loaded. */
  groupName: string
}

/** How far the list is scrolled, in px, when the name in its header is out of sight and appears in the bar. */
const NAME_GONE = 110

/** A circle and its posts. */
export default function CirclePostsPage({ groupId, groupName }: Props) {
  const { signal } = usePage()
  const [circle] = useState(() => circlePosts(groupId, signal))
  const { list } = circle
  useEffect(() => list.followChanges(), [list])
  const group = useWatch(circle.group)
  const isFirstLoad = useWatch(list, ({ data, action, isBusy }) => !data && (isBusy || action === null))
  const title = group?.groupName || groupName || '圈子动态'
  const [isTitled, setTitled] = useState(false)
  const [hiding] = useState(() => new ButtonHiding())
  const hidden = useWatch(hiding)

  return (
    <div className={css.page}>
      <CircleBackground picture={group?.groupPic ?? ''} />
      <header className={css.bar}>
        <button type="button" className={css.back} aria-label="返回" onClick={shell.goBack}>
          <Asset name="assets/images/common/icon_back_white_01.png" width={24} height={24} />
        </button>
        <h1 className={css.title} data-shown={isTitled}>
          {title}
        </h1>
      </header>
      <PostListView
        list={list}
        header={<CircleInfo group={group} name={title} />}
        empty={
          <StatusView
            kind="empty"
            message="这个圈子暂时还没有动态"
            buttonText="重新加载"
            onButton={() => list.refresh()}
          />
        }
        failed="圈子动态加载失败"
        end="没有更多数据"
        bottom={BUTTON_ROOM}
        onScroll={(offset) => {
          setTitled(offset >= NAME_GONE)
          hiding.scrolled(offset)
        }}
      />
      {isFirstLoad && (
        <div className={css.loading}>
          <LoadingIndicatorView />
        </div>
      )}
      <FloatingPublishButton
        hidden={hidden}
        onTap={() => void writePost(list, { groupId, groupName: title })}
      />
    </div>
  )
}
