/// <reference types="dom-mediacapture-transform" />
import { changesNothing, type Levels, PictureFilter } from './PictureFilter'

/**
 * The page's messages to the worker: first the stream for the changed frames, then frame by frame, and null at the end.
 */
export type FilterMessage = { to: WritableStream<VideoFrame> } | { frame: VideoFrame; levels: Levels } | null
/**
 * The worker's messages to the page: its code is loaded; it wants a frame; the device has no graphics for the filter;
 * nobody shows the pictures any more.
 */
export type FilterNews = 'ready' | 'next' | 'unsupported' | 'over'

let filter: PictureFilter | null = null
let works = true
let writer: WritableStreamDefaultWriter<VideoFrame> | null = null
const tell = (news: FilterNews) => postMessage(news)

addEventListener('message', async ({ data }: MessageEvent<FilterMessage>) => {
  if (!data) {
    // Closing waits for the last frame, which may still be on its way.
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

/**
 * Gives the frame with the chosen effects; without graphics or effects the frame itself, so that the film never stops.
 */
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
