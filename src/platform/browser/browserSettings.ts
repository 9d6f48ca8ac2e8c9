import { webStorage } from './webStorage'

/**
 * Settings of one tab, given in the address and remembered until the tab is closed:
 *
 * - `?profile=2` gives the tab a store of its own, so that two windows of one browser can hold two accounts;
 * - `?platform=ohos` takes the HarmonyOS branches, `?platform=android` the others again;
 * - `?phone=ohos` or `?phone=android` says that a phone app shows the page (platform/phone/README.md);
 * - `?edition=nolo` shows the other edition, with the pictures of this build.
 *
 * A build for a real service has only `phone`: any link could bring the others along, and take users away from what
 * they have stored.
 */
export interface BrowserSettings {
  profile: string
  platform: 'android' | 'ohos'
  inPhoneApp: boolean
  edition: string
}

export function readBrowserSettings(
  query: string = location.search,
  memory: Pick<Storage, 'getItem' | 'setItem'> | null = webStorage('sessionStorage'),
): BrowserSettings {
  const asked = new URLSearchParams(query)
  const read = (name: string) => {
    if (import.meta.env.VITE_API_URL && name !== 'phone') return ''
    const value = asked.get(name)
    if (value === null) return memory?.getItem(`host.${name}`) ?? ''
    memory?.setItem(`host.${name}`, value)
    return value
  }
  const phone = read('phone')
  return {
    profile: read('profile'),
    platform: (phone || read('platform')) === 'ohos' ? 'ohos' : 'android',
    inPhoneApp: phone !== '',
    edition: read('edition'),
  }
}
