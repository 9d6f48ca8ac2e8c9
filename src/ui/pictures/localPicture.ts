import { platform } from '~/platform/current'

/** Local files that turned out to be missing or broken. */
const broken = new Set<string>()

const pathOf = (text: string) => text.replace(/^file:\/\//, '')

/** The address of a picture on this device; null when the file is missing or broken. */
export function localPicture(path: string): string | null {
  const plain = pathOf(path)
  return plain === '' || broken.has(plain) ? null : platform.files.url(plain)
}

export function markLocalPictureBroken(path: string): void {
  broken.add(pathOf(path))
}

/** The address of a picture that may be a local path, a whole address or a path of the service. */
export function pictureSource(text: string): string {
  return /^https?:/.test(text) ? text : (localPicture(text) ?? text)
}
