import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { beautySettings, levelsOf } from './BeautyNotifier'
import { canFilterInWorker, filterInWorker } from './filter/filterInWorker'
import { canFilterOnCanvas, filterOnCanvas } from './filter/filterOnCanvas'

/**
 * Changes a camera's picture by the user's beauty settings, as they are at each moment, and gives the picture to show
 * and send. The new picture ends with the signal or the camera; the caller still has to close the camera. Where the
 * device can't change pictures, the camera's own comes back.
 */
export async function beautify(camera: MediaStreamTrack, signal: AbortSignal): Promise<MediaStreamTrack> {
  if (isOhos()) return camera
  const settings = beautySettings()
  await settings.load()
  signal.throwIfAborted()
  // The last call may have failed only because the network was gone.
  settings.setUnsupported(false)
  const cameraLife = new AbortController()
  const ended = AbortSignal.any([signal, cameraLife.signal])
  try {
    const filter = canFilterInWorker() ? filterInWorker : canFilterOnCanvas() ? filterOnCanvas : null
    if (!filter) throw new Error('This browser hands out no pictures')
    const { track, setLevels } = filter(camera, ended, {
      levels: levelsOf(settings.state),
      onUnsupported: () => settings.setUnsupported(true),
      onCameraClosed: () => cameraLife.abort(),
    })
    settings.subscribe((state) => setLevels(levelsOf(state)), { signal: ended })
    return track
  } catch (error) {
    log.error('The picture stays as it is', error)
    settings.setUnsupported(true)
    return camera
  }
}
