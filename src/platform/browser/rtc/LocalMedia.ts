import type { RtcDevices } from '../../rtc'

/** The microphone and the camera of the present call. */
export class LocalMedia {
  #stream: MediaStream | null = null

  async open({ camera }: RtcDevices, signal: AbortSignal): Promise<void> {
    if (this.#stream) return
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video: camera })
    if (signal.aborted) {
      for (const track of stream.getTracks()) track.stop()
      throw signal.reason
    }
    this.#stream = stream
  }

  close(): void {
    for (const track of this.#stream?.getTracks() ?? []) track.stop()
    this.#stream = null
  }
}
