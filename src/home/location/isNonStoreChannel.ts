import { channelCodes } from '~/net/identity'

const stores = ['huawei', 'oppo', 'vivo', 'yyb', 'xiaomi', '360', 'rongyao', 'jb']

/** App stores forbid asking for permissions at the first start; apps from elsewhere may. */
export function isNonStoreChannel(): boolean {
  const { e: external, c: inner } = channelCodes()
  const code = (external || inner).toLowerCase()
  return !stores.some((store) => code.includes(store))
}
