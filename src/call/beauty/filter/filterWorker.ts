/// <reference types="dom-mediacapture-transform" />
import { changesNothing, type Levels, PictureFilter } from './PictureFilter'

/** The first message brings the streams, later ones new levels, null the end. */
export type FilterMessage = {
  levels: Levels
  from?: ReadableStream<VideoFrame>
  to?: WritableStream<VideoFrame>
} | null
/** The streams may come; this device has no graphics for it; the film is over. */
export type FilterNews = 'ready' | 'unsupported' | 'over'

let levels: Levels = { smooth: 0, whiten: 0, sharpen: 0 }
let filter: PictureFilter | null = null
let works = true
let reader: ReadableStreamDefaultReader<VideoFrame> | null = null
const tell = (news: FilterNews) => postMessage(news)

addEventListener('message', ({ data }: MessageEvent<FilterMessage>) => {
  if (!data) return reader ? void reader.cancel() : close()
  levels = data.levels
  if (data.from && data.to) void run(data.from, data.to)
})

tell('ready')

/** Ends with the camera, or when nobody shows the pictures any more. */
async function run(from: ReadableStream<VideoFrame>, to: WritableStream<VideoFrame>) {
  reader = from.getReader()
  const writer = to.getWriter()
  try {
    for (;;) {
      const { value: frame } = await reader.read()
      if (!frame) break
      const next = changed(frame)
      await writer.write(next).finally(() => next.close())
    }
    await writer.close()
  } catch {
    await reader.cancel()
  } finally {
    tell('over')
    close()
  }
}

/** A frame that can't be changed goes on as it came: the film never stops. */
function changed(frame: VideoFrame): VideoFrame {
  if (!works || changesNothing(levels)) return frame
  try {
    if (!filter || filter.lost) filter = new PictureFilter(new OffscreenCanvas(1, 1), 'read')
    const { displayWidth: codedWidth, displayHeight: codedHeight, timestamp } = frame
    filter.draw(frame, codedWidth, codedHeight, levels)
    const next = new VideoFrame(filter.read(), { format: 'RGBX', codedWidth, codedHeight, timestamp })
    frame.close()
    return next
  } catch {
    works = false
    tell('unsupported')
    return frame
  }
}
