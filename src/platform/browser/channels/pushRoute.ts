import type { Channel } from './Channel'

/** No push starts a page. */
export const pushRoute: Channel = () => ({ getInitialPushRoute: () => null })
