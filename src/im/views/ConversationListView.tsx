import {
  type PointerEvent,
  type ReactNode,
  type TouchEvent,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { openChat } from '~/chat/public'
import { messageTabReselectCount } from '~/core/appState'
import { openSystemMessageList } from '~/im/public'
import { openPersonalHome } from '~/profile/public'
import { StatusView } from '~/ui/feedback/StatusView'
import { whenLifted } from '~/ui/helpers/whenLifted'
import { PullToRefresh } from '~/ui/lists/PullToRefresh'
import { TappableRows } from '~/ui/lists/TappableRows'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { conversationList } from '../conversations/ConversationListNotifier'
import { conversationDraftOf } from '../conversations/drafts'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { isNoticeConversation } from '../serviceAccounts'
import { isMyImUserId } from '../userIds'
import css from './ConversationListView.module.css'
import { type ConversationAction, ConversationRow } from './ConversationRow'
import { conversationLook } from './conversationLook'
import { conversationDisplayName, conversationPeerUserId, hasUnreadMessages } from './conversationTexts'
import { HelperCarousel } from './HelperCarousel'
import { PINNED_IN_LINE, PinnedFriendsBlock } from './PinnedFriendsBlock'
import { PushPermissionBar, usePermissionHint } from './PushPermissionBar'
import { pinnedOf, steadyOrder } from './SteadyOrder'
import { showConversationActions } from './showConversationActions'

/** The list of conversations. The visitor card stands above them. */
export function ConversationListView({ visitorCard }: { visitorCard?: ReactNode }) {
  const conversations = useWatch(steadyOrder)
  const loading = useWatch(conversationList, (state) => state.loading)
  const failed = useWatch(conversationList, (state) => state.error !== null)
  const doNotDisturbIds = useWatch(conversationList, (state) => state.doNotDisturbIds)
  const hint = usePermissionHint()
  const scroller = useRef<HTMLDivElement>(null)
  const rows = useRef<VirtualizerHandle>(null)
  useRedrawAfterChat()
  useTabTap(rows)

  const refresh = async () => {
    void hint.refresh()
    await conversationList().pull()
  }

  const tellScroll = () => {
    const list = rows.current
    if (list) steadyOrder().scroll(list.scrollOffset > list.getItemOffset(1))
  }

  const muted = new Set(doNotDisturbIds)
  return (
    <div className={css.view} {...followFinger}>
      <PushPermissionBar hint={hint} />
      {loading && conversations.length === 0 ? (
        <LoadingIndicatorView />
      ) : (
        <PullToRefresh scroller={scroller} onRefresh={refresh}>
          <Virtualizer
            ref={rows}
            scrollRef={scroller}
            as={TappableRows}
            data={['header', ...conversations] as const}
            itemSize={92}
            keepMounted={[0]}
            onScroll={tellScroll}
            onResize={tellScroll}
          >
            {(row) =>
              row === 'header' ? (
                <Header key="header" visitorCard={visitorCard} />
              ) : (
                <ConversationRow
                  key={row.conversation.targetId}
                  preview={row}
                  muted={muted.has(row.conversation.targetId)}
                  draft={conversationDraftOf(row.conversation.targetId)}
                  {...rowActions}
                />
              )
            }
          </Virtualizer>
          {conversations.length === 0 && (
            <StatusView
              kind={failed ? 'error' : 'empty'}
              message={failed ? '会话加载失败，请稍后重试' : '暂无消息'}
              onButton={refresh}
            />
          )}
        </PullToRefresh>
      )}
    </div>
  )
}

/** The part above the conversations that scrolls with them. */
function Header({ visitorCard }: { visitorCard: ReactNode }) {
  const pinned = useWatch(steadyOrder, pinnedOf)
  const doNotDisturbIds = useWatch(conversationList, (state) => state.doNotDisturbIds)
  const chatHome = useWatch(conversationList, (state) => state.chatHome)
  const [expanded, setExpanded] = useState(false)
  const folds = pinned.length > PINNED_IN_LINE
  if (expanded && !folds) setExpanded(false)
  return (
    <>
      <PinnedFriendsBlock
        pinned={pinned}
        doNotDisturbIds={doNotDisturbIds}
        expanded={expanded}
        onToggle={() => setExpanded(!expanded)}
        {...pinnedActions}
      />
      {chatHome && chatHome.actReceiveMessages.length > 0 && (
        <HelperCarousel entries={chatHome.actReceiveMessages} />
      )}
      {chatHome && visitorCard}
    </>
  )
}

function openConversation(preview: ConversationPreview): void {
  const { targetId } = preview.conversation
  if (isNoticeConversation(targetId)) void openSystemMessageList(targetId)
  else void openChat(targetId, { nickname: conversationDisplayName(preview) })
}

function openConversationPeerHome({ conversation: { targetId }, peer }: ConversationPreview): void {
  if (isNoticeConversation(targetId) || isMyImUserId(targetId)) return
  const userId = conversationPeerUserId(targetId, peer?.userId ?? 0)
  if (userId && userId > 0) void openPersonalHome(userId)
}

const meant =
  (act: ConversationAction, isPinned = false): ConversationAction =>
  (row) =>
    act(steadyOrder().meant(row, isPinned))

const rowActions = {
  onTap: meant(openConversation),
  onAvatarTap: meant(openConversationPeerHome),
  onLongPress: meant(showConversationActions),
}
const pinnedActions = {
  onOpen: meant(openConversation, true),
  onLongPress: meant(showConversationActions, true),
}

const release = () => steadyOrder().release()
/** Tells the order of a finger on the list. One that scrolls has its pointer cancelled, and yet stays until `touchend`. */
const followFinger = {
  onPointerDownCapture: ({ timeStamp }: PointerEvent) => steadyOrder().touch(timeStamp),
  onPointerUp: release,
  onTouchStartCapture: ({ target }: TouchEvent) => whenLifted(target, release),
  // A mouse can be released elsewhere.
  onPointerLeave: ({ pointerType }: PointerEvent) => pointerType === 'mouse' && release(),
}

/** Redraws the list when a chat closes, since it may have left a draft. */
function useRedrawAfterChat(): void {
  const [, redraw] = useState(0)
  const active = useActive()
  useEffect(() => {
    if (active) redraw((count) => count + 1)
  }, [active])
}

/** Scrolls to the first unread conversation when the message tab is tapped while it is shown. */
function useTabTap(rows: React.RefObject<VirtualizerHandle | null>): void {
  const taps = useWatch(messageTabReselectCount)
  const seen = useRef(taps)
  const scroll = useCallback(() => {
    const index = steadyOrder().state.findIndex(hasUnreadMessages)
    if (index >= 0) rows.current?.scrollToIndex(index + 1, { align: 'start', smooth: true })
  }, [rows])
  useEffect(() => {
    if (seen.current === taps) return
    seen.current = taps
    if (conversationLook().tabTapFindsUnread) scroll()
  }, [taps, scroll])
}
