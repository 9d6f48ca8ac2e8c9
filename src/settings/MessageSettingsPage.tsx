import { useEffect, useState } from 'react'
import { openFeeSettings } from '~/call/public'
import type { AlertSwitches } from '~/core/alertSwitches'
import { push } from '~/navigation/navigation'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { SettingPage } from '~/ui/controls/SettingPage'
import { OptionalTrailingSettingRow, SettingCard, SettingRow, SwitchRow } from '~/ui/controls/SettingRow'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { StatusView } from '~/ui/feedback/StatusView'
import { canNotify } from '~/ui/permissions/canNotify'
import { openAppSettings } from '~/ui/permissions/openAppSettings'
import { requestNotificationPermission } from '~/ui/permissions/requestNotificationPermission'
import { useGuarded } from '~/ui/useGuarded'
import { findMessageGuide, type MessageGuideEntry } from './findMessageGuide'
import { UserSettingsNotifier } from './UserSettingsNotifier'
import { useAlertSwitches } from './useAlertSwitches'
import { usePermissions } from './usePermissions'
import { UserSettings } from './userSettings'

/** Settings for how the user hears of new messages, and whether the service greets people in their name. */
export default function MessageSettingsPage() {
  const { signal } = usePage()
  const [{ phase, data }, settings] = usePageLoad((page) => new UserSettingsNotifier(page), null)
  const { redPacketMsg, showChatUp, showFee } = data ?? UserSettings.missing
  const [guide, setGuide] = useState<MessageGuideEntry | null>(null)
  const [permissions, askAgain] = usePermissions(['notification'])
  const { notification: mayNotify = true } = permissions
  const [alerts, toggleAlert] = useAlertSwitches(permissions)
  useEffect(() => void findMessageGuide().then(setGuide), [])

  const [greet, saving] = useGuarded(async () => {
    const sure =
      !redPacketMsg ||
      (await showConfirmDialog('关闭自动搭讪后，将不再为你匹配有缘人，确定关闭吗？', {
        title: '关闭提示',
        signal,
      }))
    if (sure) await settings.save('redPacketMsg', !redPacketMsg)
  })
  const [allow] = useGuarded(async () => {
    if (mayNotify || !canNotify()) return
    const granted = await requestNotificationPermission()
    await askAgain()
    if (granted || signal.aborted) return
    await showConfirmDialog('请在系统设置中开启通知权限，以便接收新消息提醒', {
      title: '需要通知权限',
      confirmText: '去设置',
      onConfirm: openAppSettings,
      signal,
    })
  })
  const alertRow = (title: string, name: keyof AlertSwitches) => (
    <SwitchRow title={title} on={alerts[name]} onToggle={() => toggleAlert(name)} />
  )
  // Nothing is shown before the first card is known, which would push the others away under the finger.
  if (phase === 'idle' || phase === 'loading') {
    return (
      <SettingPage title="消息设置">
        <StatusView kind="loading" />
      </SettingPage>
    )
  }
  return (
    <SettingPage title="消息设置">
      {(showChatUp || showFee) && (
        <SettingCard>
          {showChatUp && (
            <SwitchRow title="自动搭讪" on={redPacketMsg} enabled={!saving} onToggle={() => void greet()} />
          )}
          {showFee && <OptionalTrailingSettingRow title="收费设置" onClick={() => void openFeeSettings()} />}
        </SettingCard>
      )}
      <SettingCard>
        <SettingRow
          title="接受推送提醒"
          trailing={mayNotify ? '已开启' : '去设置'}
          onClick={() => void allow()}
        />
        {alertRow('新消息震动提醒', 'vibrate')}
      </SettingCard>
      <SettingCard>
        {alertRow('站内新消息提醒', 'inside')}
        {alertRow('站外新消息提醒', 'outside')}
        {guide && <SettingRow title={guide.title} onClick={() => void push('/message-guide', guide)} />}
      </SettingCard>
    </SettingPage>
  )
}
