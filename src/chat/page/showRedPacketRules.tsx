import { Button } from '~/ui/controls/Button'
import { openDialog } from '~/ui/dialogs/openDialog'
import { Asset } from '~/ui/pictures/Asset'
import css from './showRedPacketRules.module.css'

/** Shows that messages earn money, and where to read how. */
export function showRedPacketRules(signal: AbortSignal): Promise<void> {
  return openDialog<void>(
    (close) => (
      <div className={css.box}>
        <Asset
          name="assets/images/message/icon_message_red_attention.webp"
          fit="contain"
          className={css.picture}
        />
        <p>点击红包可查看消息红包收益规则</p>
        <Button wide style={{ fontSize: 'var(--text-16)', fontWeight: 700 }} onClick={() => close()}>
          我知道了
        </Button>
      </div>
    ),
    { label: '消息红包', signal },
  )
}
