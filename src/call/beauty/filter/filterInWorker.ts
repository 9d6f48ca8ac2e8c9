/// <reference types="dom-mediacapture-transform" />
import type { FilterMessage, FilterNews } from './filterWorker'
import type { LiveFilter } from './LiveFilter'

export const canFilterInWorker = () =>
  typeof MediaStreamTrackProcessor === 'function' && typeof MediaStreamTrackGenerator === 'function'

/**
 * Has a worker change the frames and show them. The page hands over one frame whenever the worker is done with the
 * last. If a worker gets a camera's whole stream, Chromium loses frames on the way, and the camera then stands still.
 */
export const filterInWorker: LiveFilter = (camera, signal, { onUnsupported, onCameraClosed, ...options }) => {
  const { readable: from } = new MediaStreamTrackProcessor({ track: camera as MediaStreamVideoTrack })
  const frames = from.getReader()
  const track = new MediaStreamTrackGenerator({ kind: 'video' })
  const { writable: to } = track
  let { levels } = options
  const worker = new Worker(new URL('./filterWorker.ts', import.meta.url), { type: 'module' })
  const send = (message: FilterMessage, given: Transferable[] = []) => worker.postMessage(message, given)
  const sendFrame = async () => {
    const { value: frame } = await frames.read()
    if (!frame) onCameraClosed()
    else if (signal.aborted) frame.close()
    else send({ frame, levels }, [frame])
  }
  const hear: Record<FilterNews, () => unknown> = {
    ready: () => signal.aborted || send({ to }, [to]),
    next: sendFrame,
    unsupported: onUnsupported,
    over: onCameraClosed,
  }
  worker.onmessage = ({ data }: MessageEvent<FilterNews>) => hear[data]()
  // The worker's code can't be loaded when the network is gone.
  worker.onerror = () => {
    onUnsupported()
    if (to.locked) return
    frames.releaseLock()
    void from
      .pipeTo(to)
      .catch(() => {})
      .then(onCameraClosed)
  }
  signal.addEventListener('abort', () => {
    send(null)
    frames.cancel().catch(() => {})
    track.stop()
  })
  return {
    track,
    setLevels(next) {
      levels = next
    },
  }
}
