/// <reference types="dom-mediacapture-transform" />
import type { FilterMessage, FilterNews } from './filterWorker'
import type { LiveFilter } from './LiveFilter'

export const canFilterInWorker = () =>
  typeof MediaStreamTrackProcessor === 'function' && typeof MediaStreamTrackGenerator === 'function'

/** The frames go from the camera to a worker and from there to their viewers; the page itself has no work. */
export const filterInWorker: LiveFilter = (camera, signal, { onUnsupported, onCameraClosed, ...options }) => {
  const { readable: from } = new MediaStreamTrackProcessor({ track: camera as MediaStreamVideoTrack })
  const track = new MediaStreamTrackGenerator({ kind: 'video' })
  const { writable: to } = track
  let { levels } = options
  const worker = new Worker(new URL('./filterWorker.ts', import.meta.url), { type: 'module' })
  const send = (message: FilterMessage, given: Transferable[] = []) => worker.postMessage(message, given)
  const hear: Record<FilterNews, () => unknown> = {
    ready: () => signal.aborted || send({ levels, from, to }, [from, to]),
    unsupported: onUnsupported,
    over: onCameraClosed,
  }
  worker.onmessage = ({ data }: MessageEvent<FilterNews>) => hear[data]()
  // The network may have gone before the worker's code came.
  worker.onerror = () => {
    onUnsupported()
    if (!from.locked)
      void from
        .pipeTo(to)
        .catch(() => {})
        .then(onCameraClosed)
  }
  signal.addEventListener('abort', () => {
    send(null)
    if (!from.locked) void from.cancel()
    track.stop()
  })
  return {
    track,
    setLevels(next) {
      levels = next
      send({ levels })
    },
  }
}
