import { useEffect, useState } from 'react'
import { type AlertSwitches, readAlertSwitches, saveAlertSwitch, usualAlerts } from '~/core/alertSwitches'
import { showToast } from '~/ui/feedback/toast'

/**
 * Gives how new messages are announced on this device, and a function that turns one of the switches. They are read again
 * with each look at the permissions, since whoever has been asked for one may find a switch turned on.
 */
export function useAlertSwitches(
  permissions: object,
): [AlertSwitches, toggle: (name: keyof AlertSwitches) => void] {
  const [alerts, setAlerts] = useState(usualAlerts)
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => void readAlertSwitches().then(setAlerts), [permissions])
  const toggle = async (name: keyof AlertSwitches) => {
    const on = !alerts[name]
    try {
      await saveAlertSwitch(name, on)
      setAlerts((now) => ({ ...now, [name]: on }))
    } catch {
      showToast('保存失败，请稍后重试')
    }
  }
  return [alerts, (name) => void toggle(name)]
}
