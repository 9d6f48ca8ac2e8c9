import { unawaited } from '~/core/signals'
import type { ChatUser } from '~/im/models/ChatUser'
import type { IntimateBean } from '~/im/models/IntimateBean'
import { push } from '~/navigation/navigation'
import { usePage } from '~/navigation/usePage'
import { log } from '~/platform/log'
import { openReportSubmit } from '~/settings/public'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import css from './ChatAppBar.module.css'
import type { ChatPageActions } from './ChatPageActions'
import { chatSettingsPath, intimacyGauge } from './chatAppBarRules'

/**
 * The bar at the top of a chat: the peer's name, or from the first level of intimacy on both portraits and their level.
 */
export function ChatAppBar({ page }: { page: ChatPageActions }) {
  const { chat, nickname } = page
  const { pop } = usePage()
  const { friendUser, user, intimate } = useWatch(chat, ({ detail }) => ({
    friendUser: detail?.friendUser,
    user: detail?.user,
    intimate: detail?.intimate,
  }))

  const openMore = () => {
    if (!chat.isAiTarget) return void push(chatSettingsPath(chat.targetId, friendUser, nickname))
    const report = () => openReportSubmit(chat.targetIdNumber)
    const sheet = showActionSheet([{ text: '举报', action: report }], { signal: page.signal })
    unawaited(sheet, (error) => log.error('举报: ', error))
  }
  return (
    <header className={css.bar}>
      <button type="button" className={css.side} aria-label="返回" onClick={() => pop()}>
        <Asset
          name="assets/images/common/icon_back_white.png"
          width={24}
          height={24}
          fallback={<Icon name="back" size={20} />}
        />
      </button>
      {user && friendUser && intimate && intimate.intimateLevel >= 1 ? (
        <Closeness user={user} peer={friendUser} intimate={intimate} onTap={page.openIntimacyLevel} />
      ) : (
        <div className={css.middle}>
          <h1 className={css.name}>{friendUser?.nickname || nickname}</h1>
          {friendUser && <OnlineState peer={friendUser} />}
        </div>
      )}
      <button type="button" className={css.side} aria-label="更多" onClick={openMore}>
        <Asset
          name="assets/images/common/icon_more_white.png"
          width={24}
          height={24}
          fallback={<Icon name="more" size={24} />}
        />
      </button>
    </header>
  )
}

function OnlineState({ peer }: { peer: ChatUser }) {
  return (
    <p className={css.online} data-online={peer.onlineStatus === 'Online'}>
      <i />
      {peer.onlineStatusText.trim()}
    </p>
  )
}

interface ClosenessProps {
  user: ChatUser
  peer: ChatUser
  intimate: IntimateBean
  onTap: () => void
}

function Closeness({ user, peer, intimate, onTap }: ClosenessProps) {
  return (
    <h1 className={css.closeness} aria-label={peer.nickname}>
      <button type="button" className={css.middle} onClick={onTap}>
        <span className={css.pair}>
          <span className={css.portrait}>
            <Portrait url={peer.headPic} label={peer.nickname} />
            <i className={css.dot} data-online={peer.onlineStatus === 'Online'} />
          </span>
          <span className={css.gauge}>
            <LottieView name="assets/json/bg_intimate_private.json" width={60} height={24} />
            <LottieView
              name={intimacyGauge(intimate)}
              width={60}
              height={24}
              fallback={<b className={css.level}>Lv.{intimate.intimateLevel}</b>}
            />
          </span>
          <Portrait url={user.headPic} label="我" />
        </span>
        <span className={css.value}>亲密度 {intimate.intimateNum}</span>
      </button>
    </h1>
  )
}

const person = (
  <span className={css.person}>
    <Icon name="person" size={16} />
  </span>
)

function Portrait({ url, label }: { url: string; label: string }) {
  return (
    <NetworkImageView
      url={url}
      width={24}
      height={24}
      radius={8}
      label={label}
      placeholder={person}
      errorView={person}
      eager
    />
  )
}
