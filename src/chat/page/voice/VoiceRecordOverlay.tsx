import type { Watchable } from '~/core/Notifier'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import type { VoiceRecordPhase } from './PressToTalk'
import { recordLevel } from './recordLevel'
import css from './VoiceRecordOverlay.module.css'

interface Props {
  phase: Watchable<VoiceRecordPhase>
  level: Watchable<number>
  /**
   * Whether a finger holds the button. Only a finger can move upwards to cancel, unlike keys and a screen reader's
   * taps.
   */
  isByFinger: boolean
}

/** Covers the page while the user speaks, and shows how loud they are. */
export function VoiceRecordOverlay(props: Props) {
  const isCanceling = useWatch(props.phase) === 'canceling'
  const level = recordLevel(useWatch(props.level))
  const wayOut = props.isByFinger ? '手指上滑，取消发送' : '按返回键，取消发送'
  return (
    <div className={css.veil}>
      <div className={css.panel} role="status">
        <Asset
          name={`assets/images/message/rc_voice_volume_${isCanceling ? 'cancel' : level}.png`}
          width={80}
          height={80}
          fit="contain"
        />
        <p className={css.hint}>{isCanceling ? '松开手指，取消发送' : wayOut}</p>
      </div>
    </div>
  )
}
