import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { BrowserBoxes } from '~/platform/browser/boxes/BrowserBoxes'
import { setPlatform } from '~/platform/current'
import { readAlertSwitches, saveAlertSwitch, usualAlerts } from './alertSwitches'

test('what the user chooses in one window of the browser holds for all', async () => {
  const windows = [new BrowserBoxes(), new BrowserBoxes()]
  const goTo = (window = 0) => setPlatform({ boxes: windows[window] } as never)
  goTo(0)
  expect(await readAlertSwitches()).toEqual(usualAlerts)
  goTo(1)
  await saveAlertSwitch('outside', true)
  goTo(0)
  expect(await readAlertSwitches()).toEqual({ ...usualAlerts, outside: true })
})
