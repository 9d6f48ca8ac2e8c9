import type { Channel } from './Channel'

/** No vendor push and no advertising SDK in a browser: nothing of theirs is to be reported. */
export const lateInit: Channel = () => ({
  initPush: () => false,
  initSdk: () => true,
  initByteAd: () => false,
})
