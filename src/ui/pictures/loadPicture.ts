import { normalizeCdnUrl } from '~/net/cdn'
import { isDrawable } from './useLoadedPicture'

/**
 * Loads a picture that is drawn on a canvas whose content will be read: for that it has to come through the page
 * itself, whatever host it lies on. Gives an address, a path of the service, or a file.
 */
export async function loadPicture(source: string | Blob, signal: AbortSignal): Promise<HTMLImageElement> {
  const file = typeof source === 'string' ? await fetchPicture(normalizeCdnUrl(source), signal) : source
  const address = URL.createObjectURL(file)
  const picture = new Image()
  try {
    picture.src = address
    await picture.decode()
  } finally {
    URL.revokeObjectURL(address)
  }
  signal.throwIfAborted()
  if (!isDrawable(picture)) throw new RangeError('The picture is too large')
  return picture
}

async function fetchPicture(address: string, signal: AbortSignal): Promise<Blob> {
  // A copy that the browser has kept from a plain picture element may lack the host's consent to be read.
  const answer = await fetch(address, { signal }).catch((error) => {
    signal.throwIfAborted()
    if (!address.startsWith('http')) throw error
    return fetch(address, { signal, cache: 'reload' })
  })
  if (!answer.ok) throw new Error(`Picture ${address}: ${answer.status}`)
  return answer.blob()
}
