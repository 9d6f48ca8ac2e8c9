import { normalizeCdnUrl } from '~/net/cdn'

const CHARACTERS = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789'
const NAME_LENGTH = 16

/** The folders of the storage, one for each kind of file. */
export type ObjectDirectory =
  'user/head' | 'user/cover' | 'user/message' | 'user/video' | 'user/report' | 'social/post'

/** Makes a new key for a local file, such as "user/head/1024/<16 random characters>.jpg". */
export function buildObjectKey(directory: ObjectDirectory, userId: number, path: string): string {
  const name = Array.from({ length: NAME_LENGTH }, () =>
    CHARACTERS.charAt(Math.floor(Math.random() * CHARACTERS.length)),
  )
  return `${directory}/${userId}/${name.join('')}${extensionOf(path)}`
}

/** Gives the extension with its dot; empty when the file's name has none. Dots in folder names don't count. */
function extensionOf(path: string): string {
  return /\.[A-Za-z0-9]+$/.exec(path.slice(path.lastIndexOf('/') + 1))?.[0] ?? ''
}

/** Gives the key under which a signed address stores its file; `fallback` when the address has no path. */
export function objectKeyFromUrl(url: string, fallback: string): string {
  const path = URL.canParse(url) ? decodeURIComponent(new URL(url).pathname) : ''
  return path.replace(/^\//, '') || fallback
}

/**
 * Whether an address leads to a file that a user has uploaded. The folders of its key tell, however they are written:
 * the host decodes a path, perhaps more than once, and then folds its slashes. Steps such as "x/../" are resolved by the
 * browser; whoever has hidden them from it hides an upload.
 */
export function isUploadedFile(address: string): boolean {
  try {
    let { pathname } = new URL(normalizeCdnUrl(address))
    while (pathname.includes('%')) pathname = decodeURIComponent(pathname)
    return /[\\/](?:\.\.?(?:[\\/]|$)|(?:user|social)[\\/]+[a-z]+[\\/]+\d+[\\/])/i.test(pathname)
  } catch {
    return true
  }
}
