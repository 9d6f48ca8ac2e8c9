import { useEffect } from 'react'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import { PagedListView } from '~/ui/lists/PagedListView'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { PageTopBackground } from '~/ui/pictures/PageTopBackground'
import { useWatch } from '~/ui/useWatch'
import { openOwnCompanions } from '../public'
import { AiFriendsStrip } from './AiFriendsStrip'
import css from './AiHallPage.module.css'
import { AiRobotCard } from './AiRobotCard'
import { aiConversationsOf } from './aiConversations'
import { aiFriendsList } from './aiFriendsList'

interface Props {
  /** Whether the page has no bar with a way back. */
  hideNav: boolean
  /** Whether nothing stands above the list, because the page stands inside another. */
  hideTop: boolean
}

/** The square: the companions that the user can meet, and above them those with whom the user talks already. */
export default function AiHallPage({ hideNav, hideTop }: Props) {
  const friends = useWatch(conversationList, aiConversationsOf)
  useEffect(() => {
    void conversationList().ensureLoaded()
    void aiFriendsList().reload()
  }, [])

  return (
    <main className={css.page}>
      {!hideTop && (
        <>
          <PageTopBackground className={css.sky} />
          <NavBar
            clear
            title="AI交友广场"
            onBack={hideNav ? null : undefined}
            actions={
              <button type="button" className={css.own} onClick={() => void openOwnCompanions()}>
                我的创建
              </button>
            }
          />
        </>
      )}
      <PagedListView
        list={aiFriendsList}
        className={css.list}
        gap={12}
        padding={{ top: 8, side: 14, bottom: 'calc(18px + var(--safe-bottom))' }}
        header={friends.length > 0 && <AiFriendsStrip friends={friends} />}
        empty={
          <div className={css.empty}>
            <StatusView kind="empty" />
          </div>
        }
        loadingMore={
          <div className={css.more}>
            <LoadingSpinner size={24} stroke={2} />
          </div>
        }
        end={null}
      >
        {(robot, index) => <AiRobotCard robot={robot} index={index} />}
      </PagedListView>
    </main>
  )
}
