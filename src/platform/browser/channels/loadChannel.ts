import type { Channel } from './Channel'

/** What the login page asks of the phone: each comes alone, so that the page stays light. */
const loginChannels: Record<string, () => Promise<Channel>> = {
  carrier_login: async () => (await import('./carrierLogin')).carrierLogin,
  native_huawei_quick_login: async () => (await import('./huaweiLogin')).huaweiLogin,
  native_wechat: async () => (await import('./wechat')).ohosWechat,
  wechat_sdk: async () => (await import('./wechat')).wechat,
}

/** A channel that nobody needs from the start on: its code comes with its first call. */
export async function loadChannel(name: string): Promise<Channel | undefined> {
  if (Object.hasOwn(loginChannels, name)) return loginChannels[name]?.()
  const { laterChannels } = await import('./laterChannels')
  return Object.hasOwn(laterChannels, name) ? laterChannels[name] : undefined
}

/** Fetches what opens other apps: a browser lets it happen only right after a tap, which cannot wait for code. */
export const loadAllChannels = () => Promise.all([import('./laterChannels'), import('./wechat')])
