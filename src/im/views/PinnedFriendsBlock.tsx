import { Badge, NewsDot } from '~/ui/controls/Badge'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { useLongPress } from '~/ui/useLongPress'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import type { ConversationAction } from './ConversationRow'
import { conversationDisplayName, hasUnreadMessages } from './conversationTexts'
import { noticeSenderStyleOf } from './noticeSenders'
import css from './PinnedFriendsBlock.module.css'

/** The number of friends in one line; more are folded away behind a toggle. */
export const PINNED_IN_LINE = 5

export type PinnedCell = ConversationPreview | { readonly expanded: boolean; readonly unread: boolean }

export function pinnedCellsOf(pinned: readonly ConversationPreview[], expanded: boolean): PinnedCell[] {
  if (pinned.length <= PINNED_IN_LINE) return [...pinned]
  const shown = pinned.slice(0, PINNED_IN_LINE - 1)
  const folded = pinned.slice(PINNED_IN_LINE - 1)
  const toggle = { expanded, unread: !expanded && folded.some(hasUnreadMessages) }
  return [...shown, toggle, ...(expanded ? folded : [])]
}

interface Props {
  pinned: readonly ConversationPreview[]
  doNotDisturbIds: readonly string[]
  expanded: boolean
  onToggle: () => void
  onOpen: ConversationAction
  onLongPress: ConversationAction
}

/** The conversations that the user has pinned. */
export function PinnedFriendsBlock({ pinned, doNotDisturbIds, expanded, onToggle, ...actions }: Props) {
  if (pinned.length === 0) return null
  return (
    <section className={css.block}>
      <h2 className={css.title}>置顶好友</h2>
      <div className={css.grid}>
        {pinnedCellsOf(pinned, expanded).map((cell) =>
          'conversation' in cell ? (
            <PinnedFriendCell
              key={cell.conversation.targetId}
              preview={cell}
              muted={doNotDisturbIds.includes(cell.conversation.targetId)}
              {...actions}
            />
          ) : (
            <button
              key="toggle"
              type="button"
              className={css.cell}
              aria-expanded={expanded}
              onClick={onToggle}
            >
              <span className={`${css.portrait} ${css.toggle}`}>
                <Icon name={expanded ? 'up' : 'down'} size={28} color="var(--color-text-faint)" />
                {cell.unread && <NewsDot className={css.dot} />}
              </span>
              {expanded ? '收起' : '展开'}
            </button>
          ),
        )}
      </div>
    </section>
  )
}

interface CellProps {
  preview: ConversationPreview
  muted: boolean
  onOpen: ConversationAction
  onLongPress: ConversationAction
}

function PinnedFriendCell({ preview, muted, onOpen, onLongPress }: CellProps) {
  const press = useLongPress(() => onLongPress(preview))
  const { targetId, unreadCount } = preview.conversation
  return (
    <button type="button" className={css.cell} {...press} onClick={() => onOpen(preview)}>
      <span className={css.portrait}>
        <AvatarView url={preview.peer?.headPic ?? ''} size={55} />
        <span className={css.badge}>
          <Badge count={unreadCount} />
        </span>
        {muted && (
          <span className={css.muted}>
            <Icon name="bellOff" label="免打扰" size={16} color="var(--color-text-faint)" />
          </span>
        )}
      </span>
      <span className={css.name}>
        {noticeSenderStyleOf(targetId)?.title ?? conversationDisplayName(preview)}
      </span>
    </button>
  )
}
