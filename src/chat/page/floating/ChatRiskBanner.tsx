import { dayText } from '~/core/calendar'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { codeOf } from '~/ui/dialogs/codeOf'
import { MarqueeText } from '~/ui/motion/MarqueeText'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import type { ChatRiskInfo } from '../../models/MessageDetailModel'
import type { ChatPageActions } from '../ChatPageActions'
import css from './ChatRiskBanner.module.css'

const CLOSED_ON = 'close_im_recharge_warning_day'
/** Counts how often the user has closed the banner, so that all open chats hear of it. */
const closings = new Value(0)

/** Warns of fraud. Once closed, the banner stays away in all chats for the rest of the day. */
export function ChatRiskBanner({ page }: { page: ChatPageActions }) {
  const risk = useWatch(page.chat, ({ detail }) => detail?.riskInfo ?? null)
  useWatch(closings)
  const content = risk?.content.trim()
  if (!risk || !content || KeyValueStore.current.readString(CLOSED_ON) === dayText(new Date())) return null
  const close = () => {
    void KeyValueStore.current.write(CLOSED_ON, dayText(new Date()))
    closings.set(closings.state + 1)
  }
  return (
    <aside className={css.banner} aria-label="安全提醒">
      <button type="button" className={css.close} aria-label="关闭安全提醒" onClick={close}>
        <Icon name="close" size={16} />
      </button>
      <MarqueeText text={content} style={{ flex: 1 }} />
      <button type="button" className={css.details} onClick={() => void showDetails(risk, page.signal)}>
        详情
      </button>
    </aside>
  )
}

async function showDetails(risk: ChatRiskInfo, signal: AbortSignal): Promise<void> {
  const code = await codeOf(import('~/wallet/recharge/showAntiFraudDialog'))
  await code?.showAntiFraudDialog(risk, signal)
}
