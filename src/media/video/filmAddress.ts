import { normalizeCdnUrl } from '~/net/cdn'
import { platform } from '~/platform/current'

/** Gives the address of a film. `url` may be a whole address, a path of the service, or a path on this device. */
export const filmAddress = (url: string): string => platform.files.url(url) ?? normalizeCdnUrl(url)
