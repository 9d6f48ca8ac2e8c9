import { afterEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { filterInWorker } from './filterInWorker'
import type { FilterMessage, FilterNews } from './filterWorker'

afterEach(() => vi.unstubAllGlobals())

/** A camera that always has a next picture, and a worker that does what the test says. */
function takeCamera() {
  const frames: { close: () => void }[] = []
  const worker = {
    got: [] as FilterMessage[],
    onmessage: (_: { data: FilterNews }) => {},
    postMessage: (message: FilterMessage) => void worker.got.push(message),
  }
  const say = (data: FilterNews) => worker.onmessage({ data })
  const readable = new ReadableStream(
    {
      pull(camera) {
        const frame = { close: vi.fn() }
        frames.push(frame)
        camera.enqueue(frame)
      },
    },
    { highWaterMark: 0 },
  )
  const simple = (thing: object) =>
    function make() {
      return thing
    }
  vi.stubGlobal('Worker', simple(worker))
  vi.stubGlobal('MediaStreamTrackProcessor', simple({ readable }))
  vi.stubGlobal('MediaStreamTrackGenerator', simple({ writable: new WritableStream(), stop() {} }))
  return { frames, worker, say }
}

test('the camera is asked for a picture when the worker has time for one, and none gets lost at the end', async () => {
  const { frames, worker, say } = takeCamera()
  const call = new AbortController()
  const levels = { smooth: 1, whiten: 0, sharpen: 0 }
  const options = { levels, onCameraClosed() {}, onUnsupported() {} }
  const { setLevels } = filterInWorker({} as MediaStreamTrack, call.signal, options)
  say('ready')
  expect(frames).toEqual([])
  say('next')
  await soon(() => expect(worker.got.at(-1)).toEqual({ frame: frames[0], levels }))
  expect(frames).toHaveLength(1)

  const paler = { ...levels, whiten: 1 }
  setLevels(paler)
  say('next')
  await soon(() => expect(worker.got.at(-1)).toEqual({ frame: frames[1], levels: paler }))

  // The call ends while a picture is on its way to the page.
  say('next')
  call.abort()
  await soon(() => expect(frames[2]?.close).toHaveBeenCalledOnce())
  expect(worker.got.at(-1)).toBeNull()
})
