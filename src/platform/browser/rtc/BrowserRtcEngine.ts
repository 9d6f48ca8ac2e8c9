import type { RtcDevices, RtcEngine, RtcEvent, RtcJoin, RtcTexture } from '../../rtc'
import { LocalMedia } from './LocalMedia'

/** Calls over the browser's own peer connections. */
export class BrowserRtcEngine implements RtcEngine {
  readonly #media = new LocalMedia()

  async configure(): Promise<void> {}

  openDevices(devices: RtcDevices, signal: AbortSignal): Promise<void> {
    return this.#media.open(devices, signal)
  }

  closeDevices(): void {
    this.#media.close()
  }

  async joinChannel(join: RtcJoin, listener: (event: RtcEvent) => void, signal: AbortSignal): Promise<void> {
    await this.#media.open(join, signal)
    listener({ type: 'onJoinChannelSuccess' })
  }

  async leaveChannel(): Promise<void> {
    this.#media.close()
  }

  async release(): Promise<void> {}
  async enableLocalVideo(): Promise<void> {}
  async switchCamera(): Promise<void> {}
  async setSpeakerphone(): Promise<void> {}
  async muteLocalAudio(): Promise<void> {}

  createLocalTexture(): RtcTexture {
    return { element: document.createElement('video'), dispose() {} }
  }
  createRemoteTexture(): RtcTexture {
    return this.createLocalTexture()
  }
}
