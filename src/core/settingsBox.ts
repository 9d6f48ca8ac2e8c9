import { platform } from '~/platform/current'
import type { Box } from '~/platform/Platform'
import { openOrRecreate } from './KeyValueStore'

let opened: { host: object; box: Promise<Box> } | null = null

/** The box "settings": switches that the user sets on this device. Every caller shares the one open box. */
export function settingsBox(): Promise<Box> {
  if (opened?.host !== platform) {
    const box = openOrRecreate('settings')
    const mine = { host: platform, box }
    opened = mine
    box.catch(() => {
      if (opened === mine) opened = null
    })
  }
  return opened.box
}
