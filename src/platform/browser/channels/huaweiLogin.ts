import type { Channel } from './Channel'

/** No Huawei account on this device. */
export const huaweiLogin: Channel = () => ({
  getQuickLoginAnonymousPhone: () => null,
  login: () => null,
})
