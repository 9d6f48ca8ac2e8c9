import { agoraService } from '~/call/rtc/AgoraService'
import { callProvider } from '~/call/state/CallProvider'
import { Asset } from '~/ui/pictures/Asset'
import { Icon, type IconName } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import css from './ControlBar.module.css'

interface Props {
  onClose: () => void
  onMinimise: () => void
  onMore: () => void
}

/** The buttons of a call: hang up, microphone, small window and more. */
export function ControlBar({ onClose, onMinimise, onMore }: Props) {
  const { isVideo, phase } = useWatch(callProvider)
  const { muted, microphoneLost, speakerOn } = useWatch(agoraService)
  const isSilent = muted || microphoneLost
  const isConnected = phase === 'accepted'
  return (
    <div className={css.bar} role="toolbar" aria-label="通话">
      <button type="button" className={css.close} aria-label="挂断" onClick={onClose}>
        <Asset
          name="assets/images/call/icon_call_close.png"
          height={40}
          fallback={
            <span className={css.hangUp}>
              <Icon name="hangUp" size={20} />
              挂断
            </span>
          }
        />
      </button>
      {isConnected && (
        <Control label="最小化" picture="icon_call_zoom_out" icon="down" onClick={onMinimise} />
      )}
      {isConnected && (
        <Control
          label="静音"
          picture="icon_quiet"
          icon={isSilent ? 'microphoneOff' : 'microphone'}
          on={isSilent}
          onClick={() => void agoraService.muteLocalAudio(!isSilent)}
        />
      )}
      {isConnected && !isVideo && (
        <Control
          label="免提"
          picture="icon_hands_fee"
          icon="speaker"
          on={speakerOn}
          onClick={() => void agoraService.setSpeakerphone(!speakerOn)}
        />
      )}
      {isVideo && <Control label="更多" picture="icon_call_more" icon="more" onClick={onMore} />}
    </div>
  )
}

interface ControlProps {
  label: string
  /** The name of the button's picture. With "_sel" at its end it is the picture for "on". */
  picture: string
  icon: IconName
  on?: boolean
  onClick: () => void
}

const Control = ({ label, picture, icon, on, onClick }: ControlProps) => (
  <button type="button" aria-label={label} aria-pressed={on} onClick={onClick}>
    <Asset
      name={`assets/images/call/${picture}${on ? '_sel' : ''}.png`}
      width={40}
      height={40}
      fallback={
        <span className={css.sign} data-on={on}>
          <Icon name={icon} size={20} />
        </span>
      }
    />
  </button>
)
