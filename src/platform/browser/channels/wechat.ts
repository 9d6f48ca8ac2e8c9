import type { Channel } from './Channel'

/** A page cannot reach the WeChat app, so it counts as not installed. */
export const wechat: Channel = () => ({
  initialize: () => false,
  registerApp: () => false,
  isWeChatInstalled: () => false,
  shareImage: () => false,
})
