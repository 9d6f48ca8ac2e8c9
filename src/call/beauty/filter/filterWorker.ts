/// <reference types="dom-mediacapture-transform" />
import { changesNothing, type Levels, PictureFilter } from './PictureFilter'

/** The first message brings the streams, later ones new levels, null the end. */
export type FilterMessage = {
  levels: Levels
  from?: ReadableStream<VideoFrame>
  to?: WritableStream<VideoFrame>
}

let levels: Levels = { smooth: 0, whiten: 0, sharpen: 0 }
let filter: PictureFilter | null = null
let works = true
let reader: ReadableStreamDefaultReader<VideoFrame> | null = null

addEventListener('message', ({ data }: MessageEvent<FilterMessage | null>) => {
  if (!data) return void reader?.cancel()
  levels = data.levels
  if (data.from && data.to) void run(data.from, data.to)
})

/** Ends with the camera, or when nobody shows the pictures any more. */
async function run(from: ReadableStream<VideoFrame>, to: WritableStream<VideoFrame>) {
  reader = from.getReader()
  const writer = to.getWriter()
  try {
    for (;;) {
      const { value: frame } = await reader.read()
      if (!frame) break
      await writer.write(changed(frame))
    }
    await writer.close()
  } catch {
    await reader.cancel()
  } finally {
    close()
  }
}

/** A frame that can't be changed goes on as it came: the film never stops. */
function changed(frame: VideoFrame): VideoFrame {
  if (!works || changesNothing(levels)) return frame
  try {
    if (!filter || filter.lost) filter = new PictureFilter(new OffscreenCanvas(1, 1))
    filter.draw(frame, frame.displayWidth, frame.displayHeight, levels)
    const { timestamp, duration } = frame
    const next = new VideoFrame(filter.canvas, { timestamp, duration: duration ?? undefined })
    frame.close()
    return next
  } catch {
    works = false
    postMessage('unsupported')
    return frame
  }
}
