import { usePage } from '~/navigation/usePage'
import { SwitchableSettingRow, SwitchRow } from '~/ui/controls/SettingRow'
import { useGuarded } from '~/ui/useGuarded'
import type { FeeSettings } from './FeeSettings'
import type { FeeSettingsNotifier } from './FeeSettingsNotifier'
import { showPricePicker } from './showPricePicker'

interface Props {
  notifier: FeeSettingsNotifier
  settings: FeeSettings
  title: string
}

/** A switch for whether others may call the user by voice, or by video. */
export function AnswerRow({
  notifier,
  settings,
  title,
  name,
}: Props & { name: 'voiceAnswer' | 'videoAnswer' }) {
  const on = settings[name]
  const [toggle, saving] = useGuarded(() => notifier.save(name, !on))
  return <SwitchRow title={title} on={on} enabled={!saving} onToggle={() => void toggle()} />
}

/** A price; a tap opens the sheet that changes it. Draws nothing where the user has no choice. */
export function PriceRow({ notifier, settings, title, of }: Props & { of: 'msg' | 'voice' | 'video' }) {
  const { signal } = usePage()
  const name = `${of}Fee` as const
  const fee = settings[name]
  const options = settings[`${name}DetailList`]
  const unit = of === 'msg' ? '条' : '分钟'
  const [save, saving] = useGuarded((chosen: number) => notifier.save(name, chosen))
  if (options.length === 0) return null

  const choose = async () => {
    const unlockUrl = of === 'voice' ? '' : settings.exchangeUrl
    const pickerTitle = of === 'msg' ? '消息价格设置' : title
    const chosen = await showPricePicker(fee, options, { title: pickerTitle, unit, unlockUrl, signal })
    // The shown price may be another one by now, which the user has set in another window.
    if (chosen !== null && chosen !== notifier.state.data?.[name]) await save(chosen)
  }
  return (
    <SwitchableSettingRow
      title={title}
      trailing={`${fee}金币/${unit}`}
      enabled={!saving}
      onClick={() => void choose()}
    />
  )
}
