import { useEffect, useState } from 'react'
import { CallRecordList } from '~/call/records/CallRecordList'
import { moments } from '~/core/moments'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { ConversationListView } from '~/im/views/ConversationListView'
import { conversationLook } from '~/im/views/conversationLook'
import { popupQueue } from '~/navigation/PopupQueue'
import { useRequestedSubTab } from '~/navigation/useRequestedSubTab'
import { openMessageSettings } from '~/settings/public'
import { CloseFriendsList } from '~/social/friends/CloseFriendsList'
import { TabPager } from '~/ui/controls/TabPager'
import { TitleTabBar } from '~/ui/controls/TitleTabBar'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import css from './MessageTabPage.module.css'
import { VisitorCard } from './VisitorCard'

const keys = ['chat', 'contacts', 'call_records']
const titles = ['消息', '好友', '通话']

/** The page of the main tab "message": conversations, close friends and calls. */
export default function MessageTabPage() {
  const [selected, setSelected] = useState(0)
  const { unreadTotal, relationDot, callRecordDot } = useWatch(conversationList, (state) => ({
    unreadTotal: state.unreadTotal,
    relationDot: state.relationDot,
    callRecordDot: state.callRecordDot,
  }))
  const news = [{ count: unreadTotal }, { dot: relationDot }, { dot: callRecordDot }]

  useEffect(() => {
    void conversationList().ensureLoaded()
    void conversationList().loadChatHome()
    void conversationList().refreshUnreadCount()
    // Whoever has shown their face is no longer told to here.
    return popupQueue().verified.subscribe(() => void conversationList().loadChatHome())
  }, [])
  // The same goes for the daily sign-in and for coins. Another day may have its own tasks, and there may be visitors:
  // nothing else tells of them.
  const { userBack, signedIn, coinsBought } = moments
  useMoments([userBack, signedIn, coinsBought], () => conversationList().loadChatHome())

  const select = (index: number) => {
    if (index === selected) return
    setSelected(index)
    if (index === 1) conversationList().clearRelationDot()
  }
  useRequestedSubTab('message', keys, select)

  return (
    <div className={css.page}>
      <header className={css.header}>
        <TitleTabBar tabs={titles} selected={selected} onSelect={select} label="消息" news={news} />
        <button type="button" className={css.settings} aria-label="消息设置" onClick={openMessageSettings}>
          <Asset
            name={conversationLook().settingsIcon}
            width={20}
            height={20}
            fallback={<Icon name="settings" size={20} />}
          />
        </button>
      </header>
      <TabPager
        selected={selected}
        onSelect={select}
        pages={[
          () => <ConversationListView visitorCard={<VisitorCard />} />,
          () => <CloseFriendsList selected={selected === 1} />,
          () => <CallRecordList selected={selected === 2} />,
        ]}
      />
    </div>
  )
}
