import { useEffect, useState } from 'react'
import { type AlertSwitches, readAlertSwitches, saveAlertSwitch, usualAlerts } from '~/core/alertSwitches'
import { showToast } from '~/ui/feedback/toast'

/** Gives how new messages are announced on this device, and a function that turns one of the switches. */
export function useAlertSwitches(): [AlertSwitches, toggle: (name: keyof AlertSwitches) => void] {
  const [alerts, setAlerts] = useState(usualAlerts)
  useEffect(() => void readAlertSwitches().then(setAlerts), [])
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
