import type { Channel } from './Channel'

/**
 * Answers for SDKs that a browser doesn't have: push messages of the phone's maker, and advertising. So there is
 * nothing to report.
 */
export const lateInit: Channel = () => ({
  initPush: () => false,
  initSdk: () => true,
  initByteAd: () => false,
})
