import { agoraService } from '~/call/rtc/AgoraService'
import { RtcVideo } from '~/call/rtc/RtcVideo'
import { callProvider } from '~/call/state/CallProvider'
import { callSession } from '~/call/state/CallSessionNotifier'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Icon, type IconName } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import css from './CallPicture.module.css'
import { usePeer } from './usePeer'

/** The other party's portrait, blurred, as a background. */
export function PeerBackground() {
  const { backPic, headPic } = usePeer()
  return (
    <div className={css.ground}>
      {(backPic || headPic) && (
        <div className={css.blurred}>
          <NetworkImageView
            url={backPic || headPic}
            height="100%"
            eager
            placeholder={<span />}
            errorView={null}
          />
        </div>
      )}
    </div>
  )
}

/** The picture of one party, or why it cannot be seen. It fits a whole page and a small window. */
export const CallPicture = ({ side }: { side: 'local' | 'remote' }) =>
  side === 'local' ? <OwnPicture /> : <PeerPicture />

function PeerPicture() {
  const { isReal } = usePeer()
  const mask = useWatch(callSession, (session) => session.peerMask)
  const hasJoined = useWatch(callProvider, (call) => call.remoteUid !== null)
  if (mask) return <Reason icon="eye" title={mask.title || '对方画面暂不可见'} text={mask.content} />
  if (!isReal) return <Reason icon="person" title="对方未实名认证无法显示画面" />
  if (!hasJoined) {
    return (
      <div className={css.live}>
        <PeerBackground />
        <div className={css.reason} role="status">
          <LoadingSpinner kind="page" color="var(--white)" />
          <p>等待对方加入...</p>
        </div>
      </div>
    )
  }
  return <Live side="remote" icon="person" label="远端视频" />
}

function OwnPicture() {
  const mask = useWatch(callSession, (session) => session.ownMask)
  const { localRealUser: isReal, cameraLost } = useWatch(agoraService)
  if (mask) {
    const { title, content } = mask
    return <Reason icon="eye" title={title || '当前画面暂不可见'} text={content || '请稍后再试'} />
  }
  if (!isReal) {
    return <Reason icon="person" title="未实名认证无法显示画面" text="可在我的-编辑资料中进行实名认证" />
  }
  if (cameraLost) {
    return <Reason icon="camera" title="摄像头不可用" text="点击“更多”中的“切换摄像头”重新打开" />
  }
  return <Live side="local" icon="camera" label="本地预览" />
}

/** The moving picture of one party. The words below it are seen only while no picture comes. */
const Live = ({ side, icon, label }: { side: 'local' | 'remote'; icon: IconName; label: string }) => (
  <div className={css.live} role="img" aria-label={side === 'local' ? '我的画面' : '对方的画面'}>
    <PeerBackground />
    <div className={css.missing}>
      <Icon name={icon} size={40} />
      {label}
    </div>
    <RtcVideo side={side} className={css.video} />
  </div>
)

const Reason = ({ icon, title, text = '' }: { icon: IconName; title: string; text?: string }) => (
  <div className={css.reason}>
    <Icon name={icon} size={44} className={css.sign} />
    <h2>{title}</h2>
    {text && <p>{text}</p>}
  </div>
)
