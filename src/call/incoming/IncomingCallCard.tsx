import type { ReactNode } from 'react'
import { MeantButton } from '~/ui/controls/MeantButton'
import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './IncomingCall.module.css'
import { markCallKindInText } from './markCallKindInText'

export interface IncomingCall {
  readonly nickname: string
  readonly headPic: string
  readonly isVideo: boolean
  /** The price for the user, or who pays; "" when nothing needs saying. */
  readonly priceLine: string
}

interface Props extends IncomingCall {
  onAccept: () => void
  onRefuse: () => void
}

/** The card of an incoming call: who calls, and the buttons to accept and to refuse. */
export const IncomingCallCard = ({ nickname, headPic, isVideo, priceLine, onAccept, onRefuse }: Props) => (
  <>
    <CallerPicture headPic={headPic}>
      <CallKind isVideo={isVideo} />
      <div className={css.words}>
        <h2 className={css.name}>{nickname}</h2>
        {priceLine && <p className={css.price}>{priceLine}</p>}
      </div>
    </CallerPicture>
    <div className={css.answers}>
      <MeantButton className={css.answer} onClick={onRefuse}>
        <RefuseSign name="assets/images/call/icon_voice_close.png" />
        拒绝
      </MeantButton>
      <MeantButton className={css.answer} onClick={onAccept}>
        <span className={css.accept}>
          <RingingSign isVideo={isVideo} size={56} />
        </span>
        接听
      </MeantButton>
    </div>
  </>
)

export const NoloIncomingCallCard = ({
  nickname,
  headPic,
  isVideo,
  priceLine,
  onAccept,
  onRefuse,
}: Props) => (
  <>
    <CallerPicture headPic={headPic}>
      <div className={`${css.words} ${css.atLeft}`}>
        <h2 className={css.name}>{nickname}</h2>
        {priceLine && <p className={css.price}>{markCallKindInText(priceLine, isVideo)}</p>}
      </div>
    </CallerPicture>
    <CallKind isVideo={isVideo} />
    <div className={css.answers}>
      <MeantButton aria-label="拒绝" onClick={onRefuse}>
        <RefuseSign name="packages/brand_nolo/assets/images/nolo_call/icon_voice_close.png" />
      </MeantButton>
      <MeantButton className={css.wideAccept} onClick={onAccept}>
        <RingingSign isVideo={isVideo} size={60} />
        接听
      </MeantButton>
    </div>
  </>
)

function CallerPicture({ headPic, children }: { headPic: string; children: ReactNode }) {
  const nobody = (
    <span className={css.nobody}>
      <Icon name="person" size={80} color="var(--color-icon)" />
    </span>
  )
  return (
    <div className={css.picture}>
      <NetworkImageView
        url={headPic}
        height="100%"
        // A percentage of a box that has shrunk means the same in all browsers only for what is placed like this.
        style={{ position: 'absolute', inset: 0 }}
        eager
        placeholder={nobody}
        errorView={nobody}
      />
      {children}
    </div>
  )
}

const CallKind = ({ isVideo }: { isVideo: boolean }) => (
  <p className={css.kind}>正在邀请你{isVideo ? '视频' : '语音'}通话...</p>
)

const RingingSign = ({ isVideo, size }: { isVideo: boolean; size: number }) => (
  <LottieView
    name={`assets/json/ani_call_${isVideo ? 'video' : 'voice'}_big.json`}
    width={size}
    height={size}
    restless
    fallback={<Icon name={isVideo ? 'video' : 'phone'} size={28} />}
  />
)

const RefuseSign = ({ name }: { name: string }) => (
  <Asset
    name={name}
    width={65}
    height={65}
    fallback={
      <span className={css.refuse}>
        <Icon name="hangUp" size={28} />
      </span>
    }
  />
)
