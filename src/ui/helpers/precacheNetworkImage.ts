import { normalizeCdnUrl } from '~/net/cdn'

/** Has the browser fetch a picture that will be shown soon. */
export function precacheNetworkImage(url: string): void {
  const address = normalizeCdnUrl(url)
  if (address) new Image().src = address
}
