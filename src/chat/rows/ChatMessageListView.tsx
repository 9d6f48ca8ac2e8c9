import { type ReactNode, type Ref, useImperativeHandle, useMemo } from 'react'
import { Virtualizer } from 'virtua'
import type { Watchable } from '~/core/Notifier'
import { unawaited } from '~/core/signals'
import { changeMessage } from '~/im/changeMessage'
import { animationMark, pictureSizeMark } from '~/im/localExtra'
import { log } from '~/platform/log'
import { StatusView } from '~/ui/feedback/StatusView'
import { TappableRows } from '~/ui/lists/TappableRows'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { type ChatDetailState, HISTORY_PAGE } from '../state/ChatDetailState'
import { ChatMessageItem } from './ChatMessageItem'
import css from './ChatMessageListView.module.css'
import { chatPeople } from './ChatPeople'
import type { MessageActions, RowActions } from './MessageActions'
import { useNewestInView } from './useNewestInView'

/** The parts of a `ChatDetailNotifier` that the list uses. */
export interface MessageSource
  extends Watchable<Pick<ChatDetailState, 'messages' | 'detail' | 'isLoadingMore' | 'hasMore'>> {
  readonly targetId: string
  loadHistoryMessages(): Promise<void>
}

export interface MessageListHandle {
  scrollToNewest(): void
}

interface Props {
  chat: MessageSource
  /** The actions for taps on messages; must stay the same object for as long as the page lives. */
  actions: MessageActions
  /** A card above the very first message. */
  profile?: ReactNode
  /** Called for any tap on the list. */
  onTap?: () => void
  ref?: Ref<MessageListHandle>
}

/** The messages of a chat, the newest at the bottom; only those in sight are in the document. */
export function ChatMessageListView({ chat, actions, profile, onTap, ref }: Props) {
  const { messages, isLoadingMore, hasMore } = useWatch(chat, (state) => ({
    messages: state.messages,
    isLoadingMore: state.isLoadingMore,
    hasMore: state.hasMore,
  }))
  const people = useWatch(chat, (state) => chatPeople(state.detail, chat.targetId))
  const rowActions = useMemo(
    (): RowActions => ({
      ...actions,
      onAnimationPlayed: (message) => changeMessage(message, { localExtra: animationMark(true) }),
      // With its size stored the picture keeps its place, also when the chat is opened again.
      onPictureMeasured: (message, width, height) =>
        changeMessage(message, { localExtra: pictureSizeMark(width, height) }),
    }),
    [actions],
  )

  const showsProfile = Boolean(profile) && !hasMore
  // Whether a message has a time above it depends on the message before. The oldest loaded message is
  // therefore not shown while there are older ones: its time might vanish when they come, and move the rest.
  const isCut = hasMore && messages.length >= HISTORY_PAGE
  const rows = useMemo(() => {
    if (isCut) return messages.slice(1)
    return showsProfile ? [null, ...messages] : messages
  }, [messages, isCut, showsProfile])
  const view = useNewestInView(rows, () => {
    if (hasMore && !isLoadingMore) unawaited(chat.loadHistoryMessages(), logFailure)
  })
  useImperativeHandle(ref, () => ({ scrollToNewest: view.scrollToNewest }), [view.scrollToNewest])

  // The messages may have come with the connection, while a load still pauses before its next attempt.
  if (isLoadingMore && hasMore && messages.length === 0)
    return <StatusView kind="loading" message="加载中.." />
  return (
    <div className={css.area}>
      {/* Screen readers don't say new rows, which also come and go as the list is scrolled. `tellNewMessage` says what
          arrives. */}
      {/* biome-ignore lint/a11y: the tap only puts away what lies over the chat */}
      <div
        ref={view.scroller}
        className={css.scroller}
        role="log"
        aria-live="off"
        onClick={onTap}
        onTouchStart={({ target }) => view.hold(target)}
      >
        <Virtualizer
          ref={view.list}
          as={TappableRows}
          data={rows}
          shift={view.shift}
          onScroll={view.onScroll}
          onResize={view.onResize}
        >
          {(message) =>
            message ? (
              <ChatMessageItem key={message.localId} message={message} people={people} actions={rowActions} />
            ) : (
              <div key="profile">{profile}</div>
            )
          }
        </Virtualizer>
      </div>
      {view.hasUnseen && (
        <button type="button" className={css.unseen} onClick={view.scrollToNewest}>
          <Icon name="down" size={16} />
          新消息
        </button>
      )}
    </div>
  )
}

const logFailure = (error: unknown) => log.error('消息列表: ', error)
