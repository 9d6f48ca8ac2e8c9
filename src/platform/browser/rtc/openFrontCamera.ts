import { askFor, pictureOf } from './askFor'

export async function openFrontCamera(signal: AbortSignal): Promise<MediaStreamTrack> {
  const stream = await askFor({ video: pictureOf('user') }, signal)
  const [camera] = stream.getVideoTracks() as [MediaStreamTrack]
  signal.addEventListener('abort', () => camera.stop(), { once: true })
  return camera
}
