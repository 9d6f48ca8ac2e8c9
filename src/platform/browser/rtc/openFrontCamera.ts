export async function openFrontCamera(signal: AbortSignal): Promise<MediaStreamTrack> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'user', width: { ideal: 480 }, height: { ideal: 960 }, frameRate: { ideal: 15 } },
  })
  const [camera] = stream.getVideoTracks() as [MediaStreamTrack]
  if (signal.aborted) camera.stop()
  signal.throwIfAborted()
  signal.addEventListener('abort', () => camera.stop(), { once: true })
  return camera
}
