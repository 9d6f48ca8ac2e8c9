import type { PublishImageItem } from './PublishForm'

/** Reduces a key to its plain path. The service also sends keys as addresses, with "/" in front or a size behind. */
export function normalizeMediaKey(key: string): string {
  const text = key.trim().replaceAll('\\', '/')
  const path = URL.canParse(text) ? new URL(text).pathname : text
  return path.replace(/\?.*/s, '').replace(/^\/+/, '')
}

/** Whether the service means an uploaded file; both keys are plain paths. Only file names count: folders may differ. */
export function failKeyMatches(named: string, uploaded: string): boolean {
  const fileName = uploaded.slice(uploaded.lastIndexOf('/') + 1)
  return fileName !== '' && named.endsWith(fileName)
}

/** Notes under which key each picture was stored, to find the pictures that the service refuses. */
export const attachUploadKeys = (images: readonly PublishImageItem[], keys: readonly string[]) =>
  images.map((image, i) => ({ ...image, flagged: false, uploadKey: normalizeMediaKey(keys[i] ?? '') }))

export const resetImageItems = (images: readonly PublishImageItem[]) => attachUploadKeys(images, [])

export function markRefusedImages(images: readonly PublishImageItem[], failPicList: readonly string[]) {
  const refused = failPicList.map(normalizeMediaKey)
  return images.map((image) => ({
    ...image,
    flagged: refused.some((key) => failKeyMatches(key, image.uploadKey)),
  }))
}
