import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import type { ChatInviteBean } from '~/im/models/contents'
import { Asset } from '~/ui/pictures/Asset'
import css from './contents.module.css'
import { inviteKind, inviteText } from './noticeText'

const icons: Readonly<Record<string, string>> = {
  VideoCall: 'video',
  VoiceCall: 'voice',
  RealName: 'realname',
  RealHead: 'realhead',
  Game: 'game',
  AdGift: 'gift',
}

interface Props {
  message: ChatMessage
  onTap: (invite: ChatInviteBean) => void
}

/** An invitation of the peer: to a call, a verification, a game. */
export function InviteCard({ message, onTap }: Props) {
  const invite = contentOf(message, 'MessageInvite')
  if (!invite) return null
  const kind = inviteKind(invite)
  const icon = Object.hasOwn(icons, kind) ? icons[kind] : 'realname'
  const text = inviteText(invite)
  const buttonText = invite.touchText.trim()
  return (
    <div className={css.invite}>
      {text && <p className={css.inviteText}>{text}</p>}
      {buttonText && (
        <button type="button" className={css.inviteButton} onClick={() => onTap(invite)}>
          <Asset name={`assets/images/message/icon_msg_${icon}_invite.png`} width={18} height={18} />
          {buttonText}
        </button>
      )}
    </div>
  )
}
