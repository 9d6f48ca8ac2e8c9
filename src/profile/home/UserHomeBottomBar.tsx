import { currentEdition } from '~/core/editions'
import { CrossFade } from '~/ui/motion/CrossFade'
import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { isCompanionInfo, type PersonalInfo } from './PersonalInfo'
import css from './UserHomeBottomBar.module.css'
import { userHomeLook } from './userHomeLook'

interface Props {
  detail: PersonalInfo
  /** Whether a bubble points at the greeting button. */
  hint: boolean
  greeting: boolean
  onEditProfile: () => void
  onVideoCall: () => void
  onChat: () => void
  onStrikeUp: () => void
}

/** The buttons at the bottom of a home page: call, greet and chat; on the user's own page the button to edit it. */
export function UserHomeBottomBar(props: Props) {
  return (
    <div className={css.bar} data-edition={currentEdition().code}>
      <Content {...props} />
    </div>
  )
}

function Content({ detail, ...props }: Props) {
  const { isSelf, black, targetBlack, greeted, freeTime } = detail
  if (isSelf) {
    return (
      <button type="button" className={css.edit} onClick={props.onEditProfile}>
        编辑资料
      </button>
    )
  }
  if (black || targetBlack) {
    return (
      <p className={css.blocked}>
        {black ? '已添加至黑名单，不能互发消息' : '已被对方添加至黑名单，不能进行互动'}
      </p>
    )
  }
  const isAi = isCompanionInfo(detail)
  const { picture, animation, chatMoves } = userHomeLook()
  const chatSign = animation('ani_call_chat_home')
  return (
    <CrossFade id={`bottom_${isAi}_${greeted}_${freeTime}`}>
      <div className={css.row} data-free={freeTime}>
        {!isAi && (
          <RoundCallButton label="视频通话" onClick={props.onVideoCall}>
            <Asset
              name={picture('bg_white_video')}
              width={39}
              height={36}
              fallback={<Icon name="video" size={30} color="var(--white)" />}
            />
            {freeTime && (
              <Asset name={picture('icon_free_02')} height={18} label="免费" className={css.free} />
            )}
          </RoundCallButton>
        )}
        {greeted || isAi ? (
          <button type="button" className={`${css.wide} ${css.chat}`} onClick={props.onChat}>
            <LottieView
              name={chatSign}
              width={48}
              height={100}
              playing={chatMoves === 'alone'}
              className={css.sign}
            />
            聊天
          </button>
        ) : (
          <>
            <button
              type="button"
              className={`${css.wide} ${css.strikeUp}`}
              aria-busy={props.greeting}
              onClick={props.onStrikeUp}
            >
              <LottieView
                name={animation('ani_call_strike_up_home')}
                width={48}
                height={100}
                className={css.sign}
              />
              搭讪
            </button>
            <RoundCallButton label="聊天" onClick={props.onChat}>
              <LottieView
                name={chatSign}
                width={48}
                height={100}
                playing={chatMoves === 'besideGreeting'}
                className={css.roundSign}
              />
            </RoundCallButton>
            {props.hint && <StrikeUpHintBubble />}
          </>
        )}
      </div>
    </CrossFade>
  )
}

function RoundCallButton(props: { label: string; onClick: () => void; children: React.ReactNode }) {
  return (
    <button type="button" className={css.round} aria-label={props.label} onClick={props.onClick}>
      {props.children}
    </button>
  )
}

function StrikeUpHintBubble() {
  return (
    <span className={css.hint}>
      <Asset
        name={userHomeLook().picture('icon_strike_up')}
        height={65}
        fallback={<span className={css.hintText}>搭讪</span>}
      />
    </span>
  )
}
