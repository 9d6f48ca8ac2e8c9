/// <reference types="dom-mediacapture-transform" />
import { changesNothing, type Levels, PictureFilter } from './PictureFilter'

/** The first message says where the frames go, null is the end. */
export type FilterMessage = { to: WritableStream<VideoFrame> } | { frame: VideoFrame; levels: Levels } | null
/** The code is there; a frame may come; this device has no graphics for it; nobody shows the pictures any more. */
export type FilterNews = 'ready' | 'next' | 'unsupported' | 'over'

let filter: PictureFilter | null = null
let works = true
let writer: WritableStreamDefaultWriter<VideoFrame> | null = null
const tell = (news: FilterNews) => postMessage(news)

addEventListener('message', async ({ data }: MessageEvent<FilterMessage>) => {
  if (!data) {
    // The last frame may still be on its way.
    await writer?.close().catch(() => {})
    return close()
  }
  if ('to' in data) writer = data.to.getWriter()
  else {
    const frame = changed(data.frame, data.levels)
    try {
      await writer?.write(frame)
    } catch {
      return tell('over')
    } finally {
      frame.close()
    }
  }
  tell('next')
})

tell('ready')

/** A frame that can't be changed goes on as it came: the film never stops. */
function changed(frame: VideoFrame, levels: Levels): VideoFrame {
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
