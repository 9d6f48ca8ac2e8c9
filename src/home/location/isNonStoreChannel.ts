import { channelCodes } from '~/net/identity'

const stores = ['huawei', 'oppo', 'vivo', 'yyb', 'xiaomi', '360', 'rongyao', 'jb']

/** Whether the app comes from elsewhere than an app store: stores forbid asking for permissions at the first start. */
export function isNonStoreChannel(): boolean {
  const { e: external, c: inner } = channelCodes()
  const code = (external || inner).toLowerCase()
  return !stores.some((store) => code.includes(store))
}
