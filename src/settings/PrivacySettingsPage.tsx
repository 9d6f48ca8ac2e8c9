import { useState } from 'react'
import { turnOnOutside } from '~/core/alertSwitches'
import { allowClipboard, mayReadClipboard } from '~/media/share/helpCodes'
import { usePageLoad } from '~/navigation/usePageLoad'
import type { PermissionKind } from '~/platform/Platform'
import { SettingPage } from '~/ui/controls/SettingPage'
import { SettingCard, SettingRow, SwitchRow } from '~/ui/controls/SettingRow'
import { canNotify } from '~/ui/permissions/canNotify'
import { openAppSettings } from '~/ui/permissions/openAppSettings'
import { useGuarded } from '~/ui/useGuarded'
import css from './PrivacySettingsPage.module.css'
import { UserSettingsNotifier } from './UserSettingsNotifier'
import { usePermissions } from './usePermissions'
import { type UserSetting, UserSettings } from './userSettings'

const permissions: readonly (readonly [PermissionKind, string])[] = [
  ['location', '访问位置'],
  ['notification', '通知权限'],
  ['camera', '相机权限'],
  ['storage', '文件存储和访问'],
  ['microphone', '麦克风权限'],
]

/** Shows what the phone allows the app, and lets the user choose what others learn of them. */
export default function PrivacySettingsPage() {
  const [granted] = usePermissions(permissions.map(([kind]) => kind))
  const [{ phase, data }, settings] = usePageLoad((page) => new UserSettingsNotifier(page))
  const shown = data ?? UserSettings.missing
  const [readsClipboard, setReadsClipboard] = useState(mayReadClipboard)
  const [toggleClipboard] = useGuarded(async () => {
    await allowClipboard(!readsClipboard)
    setReadsClipboard(!readsClipboard)
  })
  const row = (title: string, name: UserSetting) => (
    <ServerSwitch
      title={title}
      on={shown[name]}
      ready={phase === 'data'}
      save={(on) => settings.save(name, on)}
    />
  )
  return (
    <SettingPage title="隐私设置">
      <h2 className={css.header}>隐私权限设置</h2>
      <SettingCard>
        {permissions.map(([kind, title]) => (
          <PermissionRow key={kind} kind={kind} title={title} granted={granted[kind]} />
        ))}
        <SwitchRow
          title="剪切板读取授权"
          note="用于自动识别你复制的邀请码，展示相应内容"
          on={readsClipboard}
          onToggle={() => void toggleClipboard()}
        />
      </SettingCard>
      <h2 className={css.header}>交友隐私设置</h2>
      <SettingCard>
        {phase === 'error' ? (
          <SettingRow title="设置加载失败" trailing="点击重试" onClick={() => void settings.refresh()} />
        ) : (
          <>
            {row('个性化推荐', 'personality')}
            {row('隐藏我的财富等级、魅力等级', 'hideLevel')}
            {row('隐藏当前所在位置', 'hideLocation')}
            {row('隐身看主页', 'hideHomepageTrace')}
          </>
        )}
      </SettingCard>
    </SettingPage>
  )
}

interface PermissionRowProps {
  kind: PermissionKind
  title: string
  granted?: boolean
}

function PermissionRow({ kind, title, granted }: PermissionRowProps) {
  const [change] = useGuarded(async () => {
    if (kind === 'notification' && !canNotify()) return
    await openAppSettings(kind)
    if (kind === 'notification' && !granted) await turnOnOutside()
  })
  return <SettingRow title={title} trailing={granted ? '已开启' : '去设置'} onClick={() => void change()} />
}

interface ServerSwitchProps {
  title: string
  on: boolean
  ready: boolean
  save: (on: boolean) => Promise<void>
}

/** A switch that turns only once the service has taken the new value. */
function ServerSwitch({ title, on, ready, save }: ServerSwitchProps) {
  const [toggle, saving] = useGuarded(() => save(!on))
  return <SwitchRow title={title} on={on} enabled={ready} busy={saving} onToggle={() => void toggle()} />
}
