import type { LiveFilter } from './LiveFilter'
import { PictureFilter } from './PictureFilter'

const FRAME_MS = 1000 / 15

export const canFilterOnCanvas = () => typeof HTMLCanvasElement.prototype.captureStream === 'function'

/**
 * Changes the frames on the page itself, for browsers that hand no frames to a worker. Fails where there is no WebGL.
 */
export const filterOnCanvas: LiveFilter = (camera, signal, { onCameraClosed, ...options }) => {
  const canvas = document.createElement('canvas')
  let filter = new PictureFilter(canvas, 'shown')
  let { levels } = options
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true })
  video.srcObject = new MediaStream([camera])
  void video.play().catch(() => {})
  const timer = setInterval(() => {
    const { videoWidth, videoHeight } = video
    if (camera.readyState === 'ended') onCameraClosed()
    else if (videoWidth > 0 && !filter.lost) filter.draw(video, videoWidth, videoHeight, levels)
  }, FRAME_MS)

  // A browser may take the graphics away for a while; without `preventDefault` it never gives them back.
  canvas.addEventListener('webglcontextlost', (event) => event.preventDefault())
  canvas.addEventListener('webglcontextrestored', () => {
    filter = new PictureFilter(canvas, 'shown')
  })

  const [track] = canvas.captureStream().getVideoTracks() as [MediaStreamTrack]
  signal.addEventListener('abort', () => {
    clearInterval(timer)
    video.srcObject = null
    track.stop()
  })
  return {
    track,
    setLevels(next) {
      levels = next
    },
  }
}
