import { openLayer } from '~/ui/layers'
import { pickOneImage } from '../pictures/pickImages'
import { CropPage } from './CropPage'
import { CropPageNotifier } from './CropPageNotifier'
import type { CropRequest } from './cropPixels'

/** Lets the user cut a square out of a picture. Null when the user leaves without one. */
export function cropImageFile(request: CropRequest, signal?: AbortSignal): Promise<string | null> {
  return new Promise((resolve) => {
    const closed = new AbortController()
    let result: string | null = null
    const page = new CropPageNotifier(request, closed.signal, (path) => {
      result = path
      layer.close()
    })
    const layer = openLayer(() => <CropPage page={page} />, {
      modal: true,
      signal,
      onBack: () => page.leave(),
      onClosed: () => {
        closed.abort()
        resolve(result)
      },
    })
    void page.load()
  })
}

/** One picture for a profile, chosen and cut to a square. */
export async function pickAndCropImage(signal?: AbortSignal): Promise<string | null> {
  const path = await pickOneImage(signal)
  return path && !signal?.aborted ? cropImageFile({ path, size: 500, quality: 85 }, signal) : null
}
