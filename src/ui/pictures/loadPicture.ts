import { normalizeCdnUrl } from '~/net/cdn'
import { isDrawable } from './isDrawable'

/**
 * Loads a picture for a view that draws it itself. Rejects when the picture is too large, before its first pixel is
 * decoded: a file of some bytes can hold a gigabyte of pixels.
 */
export function loadDrawable(address: string): Promise<HTMLImageElement> {
  const picture = new Image()
  return new Promise((resolve, reject) => {
    picture.onload = () =>
      isDrawable(picture) ? resolve(picture) : reject(new RangeError('The picture is too large'))
    picture.onerror = () => reject(new Error('The picture cannot be read'))
    picture.src = address
  })
}

/**
 * Loads a picture for a canvas whose content will be read. For that the page itself has to load it, whatever host it
 * lies on. The source is an address, a path of the service, or a file.
 */
export async function loadPicture(source: string | Blob, signal: AbortSignal): Promise<HTMLImageElement> {
  const file = typeof source === 'string' ? await fetchPicture(normalizeCdnUrl(source), signal) : source
  const address = URL.createObjectURL(file)
  try {
    const picture = await loadDrawable(address)
    signal.throwIfAborted()
    await picture.decode()
    signal.throwIfAborted()
    return picture
  } finally {
    URL.revokeObjectURL(address)
  }
}

async function fetchPicture(address: string, signal: AbortSignal): Promise<Blob> {
  // The first request fails for a copy that the browser has kept from a plain picture element without the host's
  // consent to be read.
  const answer = await fetch(address, { signal }).catch((error) => {
    signal.throwIfAborted()
    if (!address.startsWith('http')) throw error
    return fetch(address, { signal, cache: 'reload' })
  })
  if (!answer.ok) throw new Error(`Picture ${address}: ${answer.status}`)
  return answer.blob()
}
