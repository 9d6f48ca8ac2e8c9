import { currentEdition } from '~/core/editions'

/** Without a "/" at its end. */
let root: string | null = null

export function setCdnBase(base: string): void {
  root = base.replace(/\/+$/, '')
}

/** The whole address of a picture, sound or video that the service names by its path. */
export function normalizeCdnUrl(path: string): string {
  if (path === '' || path.startsWith('https://') || path.startsWith('http://')) return path
  if (root === null) setCdnBase(currentEdition().urls.cdn)
  return path.startsWith('/') ? root + path : `${root}/${path}`
}
