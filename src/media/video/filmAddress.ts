import { normalizeCdnUrl } from '~/net/cdn'
import { platform } from '~/platform/current'

/** Where a film is loaded from: it may be named by a whole address, a path of the service or one of this device. */
export const filmAddress = (url: string): string => platform.files.url(url) ?? normalizeCdnUrl(url)
