import { extensionOf, supportedAudioType } from '../mediaTypes'
import type { Capture } from './BrowserRecorder'

export async function recordCompressed(stream: MediaStream): Promise<Capture> {
  const wanted = supportedAudioType()
  const recorder = new MediaRecorder(stream, { mimeType: wanted, audioBitsPerSecond: 128_000 })
  const chunks: Blob[] = []
  recorder.ondataavailable = ({ data }) => {
    if (data.size) chunks.push(data)
  }
  await new Promise<void>((resolve, reject) => {
    recorder.onstart = () => resolve()
    recorder.onerror = () => reject(new Error('The browser cannot record'))
    recorder.start()
  })
  const stopped = new Promise<void>((resolve) => {
    recorder.onstop = () => resolve()
  })
  return {
    async finish() {
      if (recorder.state !== 'inactive') recorder.stop()
      await stopped
      const type = (recorder.mimeType || wanted).split(';')[0]!
      const blob = new Blob(chunks, { type })
      return blob.size ? { blob, extension: extensionOf(type) } : null
    },
  }
}
