import { useEffect } from 'react'
import { useWatch } from '~/ui/useWatch'
import { PostListView } from '../posts/PostListView'
import { postSquare, type SquareTab } from '../state/PostSquareNotifier'
import { SquareHeader } from './SquareHeader'
import { squareLook } from './squareLook'

interface Props {
  tab: SquareTab
  /** Whether the user sees this tab. */
  selected: boolean
}

const lists = {
  hot: () => postSquare().lists.hot,
  latest: () => postSquare().lists.latest,
  friends: () => postSquare().lists.friends,
}

/** A tab of the square: a list of posts. */
export function SquareTabView({ tab, selected }: Props) {
  const hasHeader = useWatch(
    postSquare,
    ({ adList, groups }) => adList.length > 0 || (tab === 'hot' && groups.length > 0),
  )
  // The lists outlive the page, so a square that is opened again shows the old posts while it loads new ones.
  useEffect(() => void lists[tab]().reload(), [tab])
  return (
    <PostListView
      list={lists[tab]}
      selected={selected}
      hasCircles
      header={hasHeader && <SquareHeader tab={tab} />}
      empty="暂无动态"
      failed="动态加载失败"
      end="没有更多数据了"
      loadingMore={squareLook().quietTabs.includes(tab) ? <span /> : undefined}
      bottom={130}
    />
  )
}
