import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { conversationDraftOf } from '~/im/conversations/drafts'
import type { ConversationPreview } from '~/im/decode/buildConversationPreview'
import { conversationDisplayName } from '~/im/views/conversationTexts'
import { Badge } from '~/ui/controls/Badge'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { TitledSheet } from '~/ui/dialogs/TitledSheet'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useWatch } from '~/ui/useWatch'
import css from './AiFriendMessagesSheet.module.css'
import { aiConversationsOf, openFriendChat } from './aiConversations'

/** Shows the user's chats with companions, each with its last message, and opens the chosen chat. */
export async function openAiFriendMessagesSheet(): Promise<void> {
  const chosen = await openSheet<ConversationPreview>((close) => <AiFriendMessagesSheet close={close} />, {
    label: 'AI好友消息',
  })
  if (chosen) openFriendChat(chosen)
}

function AiFriendMessagesSheet({ close }: { close: CloseDialog<ConversationPreview> }) {
  const friends = useWatch(conversationList, aiConversationsOf)
  return (
    <TitledSheet
      title="AI好友消息"
      height={430}
      closePicture="assets/images/common/icon_close_grey_05.png"
      onClose={() => close()}
    >
      <div className={css.rows} data-scroller>
        {friends.map((friend) => (
          <button
            type="button"
            key={friend.conversation.targetId}
            className={css.row}
            onClick={() => close(friend)}
          >
            <AvatarView url={friend.peer?.headPic ?? ''} size={40} />
            <span className={css.texts}>
              <b className={css.name}>{conversationDisplayName(friend)}</b>
              <LastWords friend={friend} />
            </span>
            <Badge count={friend.conversation.unreadCount} />
          </button>
        ))}
      </div>
    </TitledSheet>
  )
}

function LastWords({ friend: { conversation, previewText } }: { friend: ConversationPreview }) {
  const draft = conversationDraftOf(conversation.targetId)?.trim()
  if (!draft) return <span className={css.words}>{previewText}</span>
  return (
    <span className={css.words}>
      <span className={css.draft}>[草稿]</span>
      {draft}
    </span>
  )
}
