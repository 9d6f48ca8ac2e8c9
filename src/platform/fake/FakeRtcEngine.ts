import type { RtcEngine, RtcEvent, RtcJoin, RtcTexture } from '../rtc'

/**
 * An engine that only notes its calls, in `log`. A test can make a step wait or fail, and can send events:
 * `phone.rtc.answer.joinChannel = () => held`, `phone.rtc.tell({ type: 'onUserJoined', uid: 8 })`.
 */
export class FakeRtcEngine implements RtcEngine {
  readonly log: string[] = []
  readonly answer: Partial<Record<keyof RtcEngine, () => Promise<void>>> = {}
  microphoneOn = false
  cameraOn = false
  joined: RtcJoin | null = null
  /** The listener of the last `join`; events may still come after the user has left. */
  listener: ((event: RtcEvent) => void) | null = null

  tell(event: RtcEvent): void {
    this.listener?.(event)
  }

  configure(): Promise<void> {
    return this.#do('configure')
  }

  async openDevices({ camera }: RtcJoin, signal: AbortSignal): Promise<void> {
    await this.#do('openDevices')
    signal.throwIfAborted()
    this.microphoneOn = true
    this.cameraOn = camera
  }

  closeDevices(): void {
    this.log.push('closeDevices')
    this.microphoneOn = false
    this.cameraOn = false
  }

  async joinChannel(join: RtcJoin, listener: (event: RtcEvent) => void, signal: AbortSignal): Promise<void> {
    await this.#do('joinChannel')
    signal.throwIfAborted()
    this.listener = listener
    this.joined = join
    this.microphoneOn = true
    this.cameraOn = join.camera
  }

  async leaveChannel(): Promise<void> {
    this.closeDevices()
    this.joined = null
    await this.#do('leaveChannel')
  }

  release(): Promise<void> {
    return this.#do('release')
  }

  async enableLocalVideo({ enable }: { enable: boolean }): Promise<void> {
    await this.#do('enableLocalVideo')
    this.cameraOn = enable
  }

  switchCamera(): Promise<void> {
    return this.#do('switchCamera')
  }

  setSpeakerphone(): Promise<void> {
    return this.#do('setSpeakerphone')
  }

  muteLocalAudio(): Promise<void> {
    return this.#do('muteLocalAudio')
  }

  createLocalTexture(): RtcTexture {
    return { element: document.createElement('video'), dispose() {} }
  }

  createRemoteTexture(): RtcTexture {
    return this.createLocalTexture()
  }

  async #do(step: keyof RtcEngine): Promise<void> {
    this.log.push(step)
    await this.answer[step]?.()
  }
}
