import { openChat } from '~/chat/public'
import { parseDecimal } from '~/core/json'
import { openPersonalHome } from '~/profile/public'
import { AvatarView } from '~/ui/pictures/AvatarView'
import type { FriendNoticeBean } from '../../messageTypes/noticeMessages'
import { type ChatMessage, contentOf } from '../../models/ChatMessage'
import css from './notices.module.css'
import { NoticeTime } from './SystemNoticeItem'

const changes: Readonly<Record<string, string>> = {
  Friend: ' 和你成了禾友',
  Follow: ' 关注了你',
  IntimateFriend: ' 和你成为了密友',
}

const friendNoticeText = (notice: FriendNoticeBean): string =>
  notice.friendNickname + (changes[notice.relationChangeType] ?? ` 和你升级为 Lv${notice.intimateLevel}`)

/** A notice that the user and somebody else have become closer. */
export function FriendNoticeItem({ message }: { message: ChatMessage }) {
  const notice = contentOf(message, 'FriendNotice')
  if (!notice) return null
  const { friendId, friendNickname } = notice
  const openHome = () => {
    const userId = parseDecimal(friendId)
    if (userId && userId > 0) void openPersonalHome(userId)
  }
  return (
    <div className={css.row}>
      <AvatarView url={notice.friendHeadPic} size={56} />
      <button type="button" className={css.text} onClick={openHome}>
        <b className={css.name}>{friendNickname}</b>
        <span className={css.change}>
          {friendNoticeText(notice)} <NoticeTime message={message} />
        </span>
      </button>
      <button
        type="button"
        className={css.chat}
        onClick={() => openChat(friendId, { nickname: friendNickname })}
      >
        私信
      </button>
    </div>
  )
}
