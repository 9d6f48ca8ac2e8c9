import type { PublishImageItem } from './PublishForm'

/** Keys come with a "/" before them, as whole addresses, and with a size behind them. */
export function normalizeMediaKey(key: string): string {
  const text = key.trim().replaceAll('\\', '/')
  const path = URL.canParse(text) ? new URL(text).pathname : text
  return path.replace(/\?.*/s, '').replace(/^\/+/, '')
}

/** Whether the service names an uploaded file, both by their plain keys. Its folders may be others there. */
export function failKeyMatches(named: string, uploaded: string): boolean {
  const fileName = uploaded.slice(uploaded.lastIndexOf('/') + 1)
  return fileName !== '' && named.endsWith(fileName)
}

/** Notes where the pictures were stored, so that a refusal can be told to its picture. */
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
