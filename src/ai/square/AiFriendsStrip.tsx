import type { ConversationPreview } from '~/im/decode/buildConversationPreview'
import { conversationDisplayName } from '~/im/views/conversationTexts'
import { Badge } from '~/ui/controls/Badge'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { openAiFriendMessagesSheet } from './AiFriendMessagesSheet'
import css from './AiFriendsStrip.module.css'
import { openFriendChat } from './aiConversations'

/** The companions with whom the user talks, side by side. */
export function AiFriendsStrip({ friends }: { friends: readonly ConversationPreview[] }) {
  return (
    <section className={css.strip}>
      <header className={css.header}>
        <h2>AI好友</h2>
        <button type="button" className={css.all} onClick={() => void openAiFriendMessagesSheet()}>
          查看更多
        </button>
      </header>
      <div className={css.row}>
        {friends.map((friend) => (
          <button
            type="button"
            key={friend.conversation.targetId}
            className={css.friend}
            onClick={() => openFriendChat(friend)}
          >
            <span className={css.portrait}>
              <AvatarView url={friend.peer?.headPic ?? ''} size={55} />
              <span className={css.badge}>
                <Badge count={friend.conversation.unreadCount} />
              </span>
            </span>
            <span className={css.name}>{conversationDisplayName(friend)}</span>
          </button>
        ))}
      </div>
    </section>
  )
}
