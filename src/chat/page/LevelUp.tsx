import type { Watchable } from '~/core/Notifier'
import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import css from './LevelUp.module.css'

/** The length of the celebration; the animations in the stylesheet last as long. */
export const LEVEL_UP_MS = 5000

/** Celebrates a new level of intimacy: the portraits of the two users come together at the top of the page. */
export function LevelUpOverlay({ chat, text }: { chat: ChatDetailNotifier; text: Watchable<string> }) {
  const shown = useWatch(text)
  const friend = useWatch(chat, ({ detail }) => detail?.friendUser.headPic ?? '')
  const own = useWatch(chat, ({ detail }) => detail?.user.headPic ?? '')
  if (!shown) return null
  return (
    <div key={shown} className={css.overlay} role="status">
      <LottieView name="assets/json/intimate_level_up.json" className={css.stage} loop={false} />
      <LottieView
        name="assets/json/intimate_level_up_heart.json"
        width={77}
        height={75}
        className={css.heart}
        loop={false}
      />
      <span className={`${css.avatar} ${css.friend}`}>
        <AvatarView url={friend} size={40} radius={8} />
      </span>
      <span className={`${css.avatar} ${css.own}`}>
        <AvatarView url={own} size={40} radius={8} />
      </span>
      <strong className={css.text}>{shown}</strong>
    </div>
  )
}

/** A sign that stays for a while after the celebration; a tap sends it away. */
export function LevelUpIcon({ chat }: { chat: ChatDetailNotifier }) {
  const isShown = useWatch(chat, ({ showLevelUpBanner }) => showLevelUpBanner)
  if (!isShown) return null
  return (
    <button
      type="button"
      className={css.icon}
      aria-label="亲密等级升级"
      onClick={() => chat.hideLevelUpBanner()}
    >
      <Asset name="assets/images/intimate/icon_intimate_level_up.png" width={100} />
    </button>
  )
}
