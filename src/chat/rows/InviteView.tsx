import { type ChatInviteBean, inviteKind, UNSENT_INVITE } from '~/im/messageTypes/inviteMessages'
import { contentOf, DISPLAY } from '~/im/models/ChatMessage'
import { Asset } from '~/ui/pictures/Asset'
import css from './contents.module.css'
import type { MessageViewProps } from './MessageActions'

/** The kinds of invitations: the icon on the card of the invited person, and the line that the sender sees. */
const invites: Readonly<Record<string, { icon: string; sent: string }>> = {
  VideoCall: { icon: 'video', sent: '已邀请对方视频通话' },
  VoiceCall: { icon: 'voice', sent: '已邀请对方语音通话' },
  RealName: { icon: 'realname', sent: '已邀请对方实名认证' },
  RealHead: { icon: 'realhead', sent: '已邀请对方真人认证' },
  Game: { icon: 'game', sent: '已邀请对方玩合成小鸡' },
  AdGift: { icon: 'gift', sent: '已邀请对方送礼物' },
}

const lookOf = (invite: ChatInviteBean) => {
  const kind = inviteKind(invite)
  return Object.hasOwn(invites, kind) ? invites[kind] : undefined
}

const firstFilled = (...texts: string[]) => texts.find((text) => text.trim() !== '') ?? ''

export function sentInviteText(invite: ChatInviteBean): string {
  return lookOf(invite)?.sent ?? firstFilled(invite.content, invite.title, invite.touchText).trim()
}

export function InviteView({ message, actions }: MessageViewProps) {
  const invite = contentOf(message, 'MessageInvite')
  if (!invite) return null
  if (message.displayKind === DISPLAY.notice) {
    const text = message.sdkMessage.sentStatus === 'failed' ? UNSENT_INVITE : sentInviteText(invite)
    return (
      text && (
        <>
          <Asset
            name="assets/images/message/icon_msg_invite_mine.png"
            width={14}
            height={14}
            className={css.inviteIcon}
          />
          {text}
        </>
      )
    )
  }
  const text = firstFilled(invite.content, invite.title)
  const buttonText = invite.touchText.trim()
  return (
    <div className={css.invite}>
      {text && <p className={css.inviteText}>{text}</p>}
      {buttonText && (
        <button type="button" className={css.inviteButton} onClick={() => actions.onInviteTap(invite)}>
          <Asset
            name={`assets/images/message/icon_msg_${lookOf(invite)?.icon ?? 'realname'}_invite.png`}
            width={18}
            height={18}
          />
          <span className={css.inviteLabel}>{buttonText}</span>
        </button>
      )}
    </div>
  )
}
