import { useState } from 'react'
import { openChat } from '~/chat/public'
import { usePage } from '~/navigation/usePage'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { PagedListView } from '~/ui/lists/PagedListView'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { type FateHistoryItem, fateApi } from './fateApi'
import { MarriagePageFrame } from './MarriagePageFrame'
import css from './MatchRecordsPage.module.css'

/** The people with whom the fate calculation has matched the user before. */
export default function MatchRecordsPage() {
  const { signal } = usePage()
  const [records] = useState(
    () =>
      new PagedListNotifier<FateHistoryItem>({
        signal,
        async fetch(offset) {
          const { list, hasMore } = await fateApi.fetchFateHistoryPage({ offset }, { signal })
          return { items: list, hasMore }
        },
      }),
  )
  return (
    <MarriagePageFrame title="匹配记录">
      <PagedListView
        list={records}
        empty={<p className={css.empty}>暂无记录</p>}
        failed="加载失败，点击重试"
        end={null}
        className={css.list}
      >
        {({ headPic, marriageIndex, createTime, userId }) => (
          <div className={css.row}>
            <AvatarView url={headPic} size={70} />
            <div className={css.words}>
              <p className={css.index}>缘分指数 {marriageIndex}</p>
              <p className={css.time}>{createTime}</p>
            </div>
            <button type="button" aria-label="聊一聊" onClick={() => void openChat(String(userId))}>
              <Asset name="assets/images/marriage/icon_fate_calc_history_chat.png" width={50} height={50} />
            </button>
          </div>
        )}
      </PagedListView>
    </MarriagePageFrame>
  )
}
