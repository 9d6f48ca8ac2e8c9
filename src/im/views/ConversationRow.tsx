import { memo, useId } from 'react'
import { Badge } from '~/ui/controls/Badge'
import { AiMark } from '~/ui/pictures/AiMark'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { TimeText } from '~/ui/TimeText'
import { useLongPress } from '~/ui/useLongPress'
import { timeOf } from '../conversations/ConversationRows'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { isAiRobotUserId } from '../userIds'
import css from './ConversationRow.module.css'
import { conversationLook } from './conversationLook'
import { conversationDisplayName } from './conversationTexts'
import { IntimacyLevelBadge } from './IntimacyLevelBadge'
import { type NoticeSenderStyle, noticeSenderStyleOf } from './noticeSenders'
import { formatRelativeTime } from './timeTexts'

export type ConversationAction = (preview: ConversationPreview) => void

interface Props {
  preview: ConversationPreview
  muted: boolean
  draft: string | null
  onTap: ConversationAction
  onAvatarTap: ConversationAction
  onLongPress: ConversationAction
}

/** A conversation in the message tab. */
export const ConversationRow = memo((props: Props) => {
  const { preview, muted, draft } = props
  const { targetId, unreadCount } = preview.conversation
  const notice = noticeSenderStyleOf(targetId)
  const name = notice?.title ?? conversationDisplayName(preview)
  const look = conversationLook()
  const badge = useId()
  const press = useLongPress(() => props.onLongPress(preview))
  return (
    <div
      className={`${css.row} ${look.dividers ? css.divided : css.lit}`}
      {...press}
      data-conversation={targetId}
    >
      <span className={css.portrait}>
        {notice ? (
          <NoticePicture {...notice} />
        ) : (
          <button type="button" aria-label={`${name}的主页`} onClick={() => props.onAvatarTap(preview)}>
            <AvatarView url={preview.peer?.headPic ?? ''} size={64} />
          </button>
        )}
        <span id={badge} className={css.badge}>
          <Badge count={unreadCount} muted={muted} />
        </span>
      </span>
      <button
        type="button"
        className={css.body}
        aria-describedby={unreadCount > 0 ? badge : undefined}
        onClick={() => props.onTap(preview)}
      >
        <span className={css.line}>
          <span className={css.name} style={{ fontWeight: look.nameWeight }}>
            {name}
          </span>
          {!notice && <Marks preview={preview} aiMark={look.aiMark} />}
          <time className={css.time}>
            <TimeText at={(now) => formatRelativeTime(timeOf(preview), now)} />
          </time>
        </span>
        <span className={css.line}>
          <span className={css.preview}>
            {draft && <span className={css.draft}>[草稿]</span>}
            <span>{draft ?? preview.previewText}</span>
          </span>
          {preview.systemChat && (
            <Asset name="assets/images/message/icon_conversation_sys_chat.png" height={24} />
          )}
          {muted && <Icon name="bellOff" label="免打扰" size={16} color="var(--color-icon)" />}
        </span>
      </button>
    </div>
  )
})

function NoticePicture({ picture, icon }: NoticeSenderStyle) {
  return (
    <span className={css.notice}>
      <Asset
        name={picture}
        width={64}
        height={64}
        fit="cover"
        fallback={<Icon name={icon} size={30} color="var(--color-icon)" />}
      />
    </span>
  )
}

function Marks({
  preview: { conversation, peer },
  aiMark,
}: {
  preview: ConversationPreview
  aiMark: string
}) {
  return (
    <>
      {peer?.userType === 'Manager' ? (
        <Asset name="assets/images/message/icon_official.png" width={46} label="官方" className={css.mark} />
      ) : (
        <IntimacyLevelBadge level={peer?.intimateLevel ?? 0} />
      )}
      {isAiRobotUserId(conversation.targetId) && <AiMark name={aiMark} height={16} className={css.mark} />}
    </>
  )
}
