import type { Channel } from './Channel'

/** The channels that the login page uses. Each is fetched alone, so that the page loads little code. */
const loginChannels: Record<string, () => Promise<Channel>> = {
  carrier_login: async () => (await import('./carrierLogin')).carrierLogin,
  native_huawei_quick_login: async () => (await import('./huaweiLogin')).huaweiLogin,
  native_wechat: async () => (await import('./wechat')).ohosWechat,
  wechat_sdk: async () => (await import('./wechat')).wechat,
}

/** Fetches a channel that isn't needed from the start on; undefined when there is no such channel. */
export async function loadChannel(name: string): Promise<Channel | undefined> {
  if (Object.hasOwn(loginChannels, name)) return loginChannels[name]?.()
  const { laterChannels } = await import('./laterChannels')
  return Object.hasOwn(laterChannels, name) ? laterChannels[name] : undefined
}

/**
 * Fetches all channels ahead, for those that open other apps: a browser allows this only right after a tap, which
 * cannot wait for code.
 */
export const loadAllChannels = () => Promise.all([import('./laterChannels'), import('./wechat')])
