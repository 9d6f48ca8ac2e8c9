import type { Channel } from './Channel'

/** A page is never started by a push message. */
export const pushRoute: Channel = () => ({ getInitialPushRoute: () => null })
