import { openPersonalHome } from '~/profile/public'
import { LottiePillButton } from '~/ui/controls/LottiePillButton'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { Post } from '../models/Post'
import { openChatWithPostQuote } from './openPost'
import css from './PostAuthorHeader.module.css'
import { postLook } from './postLook'
import { postProfileLine } from './postTexts'

interface Props {
  post: Post
  /** Whether there is a button to chat with the author; missing on the user's own posts. */
  hasChat: boolean
  /** The place of the post in its list. */
  position?: number
}

/** The author of a post, with a button for a chat about it. */
export function PostAuthorHeader({ post, hasChat, position = 0 }: Props) {
  const { wide, vip, realPerson, chat, chatPlays } = postLook()
  return (
    <header className={css.author} data-large={wide}>
      <div className={css.person}>
        <div className={css.nameLine}>
          <h3 className={css.name}>{post.nickname}</h3>
          {post.vip && <Asset {...vip} label="VIP" height={15} />}
          {post.headRealPeople && <Asset {...realPerson} label="真人" height={15} />}
        </div>
        <p className={css.facts}>{postProfileLine(post)}</p>
      </div>
      {hasChat && (
        <LottiePillButton
          {...chat}
          label="私聊"
          playing={chatPlays(position)}
          onTap={() => void openChatWithPostQuote(post)}
        />
      )}
    </header>
  )
}

export function PostAvatar({ post: { userId, headPic, nickname } }: { post: Post }) {
  const { avatar } = postLook()
  return (
    <button
      type="button"
      className={css.avatar}
      aria-label={`${nickname}的主页`}
      onClick={() => void openPersonalHome(userId)}
    >
      <NetworkImageView url={headPic} width={avatar} height={avatar} radius={12} />
    </button>
  )
}
