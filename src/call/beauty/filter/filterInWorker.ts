/// <reference types="dom-mediacapture-transform" />
import type { FilterMessage } from './filterWorker'
import type { LiveFilter } from './LiveFilter'

export const canFilterInWorker = () =>
  typeof MediaStreamTrackProcessor === 'function' && typeof MediaStreamTrackGenerator === 'function'

/** The frames go from the camera to a worker and from there to their viewers; the page itself has no work. */
export const filterInWorker: LiveFilter = (track, signal, { levels, onUnsupported }) => {
  const { readable: from } = new MediaStreamTrackProcessor({ track: track as MediaStreamVideoTrack })
  const generator = new MediaStreamTrackGenerator({ kind: 'video' })
  const worker = new Worker(new URL('./filterWorker.ts', import.meta.url), { type: 'module' })
  const send = (message: FilterMessage | null, given: Transferable[] = []) =>
    worker.postMessage(message, given)
  const { writable: to } = generator
  send({ levels, from, to }, [from, to])
  worker.addEventListener('message', onUnsupported)
  signal.addEventListener('abort', () => {
    send(null)
    generator.stop()
  })
  return { track: generator, setLevels: (levels) => send({ levels }) }
}
