import { openChat } from '~/chat/public'
import { MeantButton } from '~/ui/controls/MeantButton'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useWatch } from '~/ui/useWatch'
import { lastStruckUpUserProvider } from '../strikeUp/lastStruckUpUser'
import css from './StruckUpBar.module.css'

/** Offers to open the chat with the person whom the user has just greeted. */
export function StruckUpBar({ at }: { at: 'top' | 'bottom' }) {
  const user = useWatch(lastStruckUpUserProvider)
  if (!user) return null
  const { userId, nickname, headPic } = user
  const close = () => lastStruckUpUserProvider().set(null)
  return (
    <div key={userId} className={css.bar} data-at={at} data-passing>
      <AvatarView url={headPic} size={36} />
      <span className={css.text}>您已搭讪 {nickname}</span>
      <MeantButton
        className={css.chat}
        onClick={() => {
          close()
          void openChat(String(userId), { nickname })
        }}
      >
        去聊聊
      </MeantButton>
      <MeantButton className={css.close} aria-label="关闭" onClick={close}>
        <Asset name="assets/images/common/icon_close_grey_05.png" width={18} height={18} />
      </MeantButton>
    </div>
  )
}
