import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { beautySettings, levelsOf } from './BeautyNotifier'
import { canFilterInWorker, filterInWorker } from './filter/filterInWorker'
import { canFilterOnCanvas, filterOnCanvas } from './filter/filterOnCanvas'

/**
 * Takes the camera's picture and gives the one to be shown and sent, with the user's beauty settings as they
 * are at each moment. It ends with the signal or the camera and leaves nothing behind; the camera stays
 * whoever's it is. Where the device can't change pictures, the camera's own comes back.
 */
export async function beautify(camera: MediaStreamTrack, signal: AbortSignal): Promise<MediaStreamTrack> {
  if (isOhos()) return camera
  const settings = beautySettings()
  await settings.load()
  signal.throwIfAborted()
  // Last time only the network may have been missing.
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
