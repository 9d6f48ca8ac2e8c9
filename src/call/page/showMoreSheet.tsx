import { isOhos } from '~/platform/current'
import { openSheet } from '~/ui/dialogs/openDialog'
import { Asset } from '~/ui/pictures/Asset'
import css from './MoreSheet.module.css'

export type CallMoreAction = 'beauty' | 'switchCamera'

const actions = [
  { action: 'beauty', label: '美颜', picture: 'icon_call_beauty_setting' },
  { action: 'switchCamera', label: '切换摄像头', picture: 'icon_switch_camera' },
] as const

/** Shows the further actions of a video call and gives the user's choice. HarmonyOS has no beauty filter. */
export const showMoreSheet = (signal: AbortSignal): Promise<CallMoreAction | undefined> =>
  openSheet<CallMoreAction>(
    (close) => (
      <div className={css.sheet}>
        {actions.map(({ action, label, picture }) =>
          action === 'beauty' && isOhos() ? null : (
            <button key={action} type="button" className={css.action} onClick={() => close(action)}>
              <span className={css.circle}>
                <Asset name={`assets/images/call/${picture}.png`} width={28} height={28} />
              </span>
              {label}
            </button>
          ),
        )}
      </div>
    ),
    { label: '更多', signal, barrier: 'light' },
  )
