import { type RtcEngine, RtcError, type RtcEvent, type RtcJoin, type RtcTexture } from '../../rtc'
import { LocalMedia } from './LocalMedia'
import { PeerSound } from './PeerSound'
import { RtcChannel } from './RtcChannel'
import { Screens } from './Screens'

/** Calls over the browser's own peer connections; the service brings the parties together. */
export class BrowserRtcEngine implements RtcEngine {
  readonly #media = new LocalMedia(
    () => this.#ownChanged(),
    (device, isLost) => this.#tell?.({ type: 'onLocalDeviceChanged', device, isLost }),
  )
  readonly #own = new Screens()
  readonly #other = new Screens()
  readonly #sound: PeerSound
  #channel: RtcChannel | null = null
  #tell: ((event: RtcEvent) => void) | null = null

  /** `voice` is the element that plays the other party's sound. */
  constructor(
    private readonly address: string,
    voice: HTMLAudioElement,
  ) {
    this.#sound = new PeerSound(voice)
  }

  async configure(): Promise<void> {}

  openDevices(join: RtcJoin, signal: AbortSignal): Promise<void> {
    return this.#media.open(join, signal)
  }

  closeDevices(): void {
    this.#media.close()
    this.#channel?.leave()
    this.#channel = null
    this.#tell = null
  }

  async joinChannel(join: RtcJoin, listener: (event: RtcEvent) => void, signal: AbortSignal): Promise<void> {
    this.#tell = listener
    await this.openDevices(join, signal)
    signal.throwIfAborted()
    this.#sound.setLoud(join.isVideo)
    listener({ type: 'onJoinChannelSuccess' })
    const address = new URL(this.address)
    address.searchParams.set('token', join.token)
    this.#channel = new RtcChannel(address.href, () => this.#media.tracks, {
      tell: listener,
      receive: (track) => {
        if (track?.kind !== 'video') this.#sound.play(track)
        if (track?.kind !== 'audio') this.#other.show(track)
      },
    })
    this.#ownChanged()
  }

  async leaveChannel(): Promise<void> {
    this.closeDevices()
  }

  async release(): Promise<void> {
    this.closeDevices()
  }

  enableLocalVideo({ enable }: { enable: boolean }): Promise<void> {
    return this.#media.enableCamera(enable)
  }

  switchCamera(): Promise<void> {
    return this.#media.switchCamera()
  }

  async setSpeakerphone({ enable }: { enable: boolean }): Promise<void> {
    if (!this.#sound.setLoud(enable)) throw new RtcError('此浏览器不支持切换免提，\n请用音量键调节')
  }

  muteLocalAudio({ mute }: { mute: boolean }): Promise<void> {
    return this.#media.mute(mute)
  }

  createLocalTexture(): RtcTexture {
    return this.#own.create(this.#isMirrored)
  }

  createRemoteTexture(): RtcTexture {
    return this.#other.create(false)
  }

  /** Whether the user's own picture is mirrored, as it is for the front camera. */
  get #isMirrored(): boolean {
    return this.#media.facing === 'user'
  }

  #ownChanged(): void {
    const { picture } = this.#media.tracks
    this.#own.show(picture, this.#isMirrored)
    this.#channel?.tracksChanged()
    if (picture) this.#tell?.({ type: 'onFirstLocalVideoFrame', ...this.#media.pictureSize })
  }
}
