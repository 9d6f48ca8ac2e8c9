import { openForResult } from '~/ui/openForResult'
import { pickOneImage } from '../pictures/pickImages'
import { CropPage } from './CropPage'
import { CropPageNotifier } from './CropPageNotifier'
import type { CropRequest } from './cropPixels'

/** Lets the user crop a picture to a square. Resolves with the new file's path; null when the user leaves. */
export async function cropImageFile(request: CropRequest, signal?: AbortSignal): Promise<string | null> {
  const path = await openForResult<string | null>((close, closed) => {
    const page = new CropPageNotifier(request, closed, close)
    void page.load()
    return { render: () => <CropPage page={page} />, onBack: () => page.leave() }
  }, signal)
  return path ?? null
}

/** Lets the user choose a picture for their profile and crop it to a square. */
export async function pickAndCropImage(signal?: AbortSignal): Promise<string | null> {
  const path = await pickOneImage(signal)
  return path && !signal?.aborted ? cropImageFile({ path, size: 500, quality: 85 }, signal) : null
}
