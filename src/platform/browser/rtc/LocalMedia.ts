import { log } from '../../log'
import type { RtcDevice, RtcDevices } from '../../rtc'
import { askFor, type Facing, pictureOf } from './askFor'
import type { LocalTracks } from './PeerLink'

/**
 * The microphone and the camera of the present call. `close` turns off at once whatever is open. What the system takes
 * away meanwhile is opened anew when other devices are there, when the user comes back to the app, and when they ask
 * for it.
 */
export class LocalMedia {
  facing: Facing = 'user'
  #microphone: MediaStreamTrack | null = null
  #camera: MediaStreamTrack | null = null
  /** The picture that the other party sees: the camera's, or a changed one. */
  #picture: MediaStreamTrack | null = null
  readonly #lost = new Set<RtcDevice>()
  #isMuted = false
  #changePicture: RtcDevices['changePicture'] = async (camera) => camera
  #life = new AbortController()
  #cameraLife = new AbortController()
  /**
   * The queue of the calls to this object: the browser asks the user for one thing after the other, and the last wish
   * counts.
   */
  #turn: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly changed: () => void,
    /** Hears that a device is lost, again after each try to open it in vain, and that it is back. */
    private readonly tell: (device: RtcDevice, isLost: boolean) => void,
  ) {}

  get tracks(): LocalTracks {
    return { microphone: this.#microphone, picture: this.#picture }
  }

  get pictureSize(): { width: number; height: number } {
    const { width = 0, height = 0 } = this.#camera?.getSettings() ?? {}
    return { width, height }
  }

  /** Opens the devices; those that are open already stay as they are. */
  open({ camera, changePicture }: RtcDevices, signal: AbortSignal): Promise<void> {
    return this.#inTurn(async (life) => {
      this.#changePicture = changePicture
      // Each call begins with the front camera.
      if (!this.#microphone) this.facing = 'user'
      const wanted = { audio: !this.#microphone, video: camera && !this.#camera && pictureOf(this.facing) }
      if (!wanted.audio && !wanted.video) return
      const ended = AbortSignal.any([signal, life])
      // A video call without a camera goes on with sound.
      if (!wanted.audio) return this.#openAnew('camera', ended)
      this.#take(await askFor(wanted, ended))
    })
  }

  /** Turns the user's own camera on or off; the other party's picture stays. */
  enableCamera(on: boolean): Promise<void> {
    return this.#inTurn(async (life) => {
      if (!on && this.#lost.delete('camera')) this.tell('camera', false)
      if (on === (this.#camera !== null)) return
      if (on) await this.#openOne('camera', life)
      else this.#stopCamera()
    })
  }

  /**
   * Changes to the other camera, or opens a lost one again, which stays on its side if it can. The old one is closed
   * first, since most phones open one at a time.
   */
  switchCamera(): Promise<void> {
    const isLost = this.#lost.has('camera')
    return this.#inTurn(async (life) => {
      const before = this.facing
      const other = before === 'user' ? 'environment' : 'user'
      const [wanted, spare]: [Facing, Facing] = isLost ? [before, other] : [other, before]
      this.#stopCamera()
      this.facing = wanted
      try {
        await this.#openOne('camera', life)
      } catch (error) {
        this.facing = spare
        await this.#openAnew('camera', life)
        if (!this.#camera) this.facing = before
        throw error
      }
    })
  }

  /** Mutes the microphone, or lets it be heard again, for which a lost one is opened. */
  async mute(mute: boolean): Promise<void> {
    this.#isMuted = mute
    if (this.#microphone) this.#microphone.enabled = !mute
    else if (!mute) await this.#openLost()
  }

  close(): void {
    this.#life.abort()
    this.#life = new AbortController()
    this.#turn = Promise.resolve()
    this.#lost.clear()
    this.#isMuted = false
    this.#microphone?.stop()
    this.#microphone = null
    this.#stopCamera()
  }

  #inTurn(work: (life: AbortSignal) => Promise<void>): Promise<void> {
    const life = this.#life.signal
    const done = this.#turn.then(() => {
      life.throwIfAborted()
      return work(life)
    })
    this.#turn = done.catch(() => {})
    return done
  }

  #take(stream: MediaStream): void {
    const [microphone] = stream.getAudioTracks()
    if (microphone) {
      // A new track is heard, also while the user is muted.
      microphone.enabled = !this.#isMuted
      this.#microphone = microphone
      this.#keep('microphone', microphone)
      this.changed()
    }
    const [camera] = stream.getVideoTracks()
    if (camera) {
      this.#keep('camera', camera)
      this.#show(camera)
    }
  }

  #keep(device: RtcDevice, track: MediaStreamTrack): void {
    if (this.#lost.delete(device)) this.tell(device, false)
    // The browser tells of the system's doing only, not of a track that the app has stopped.
    track.onended = () => {
      if (track === this.#microphone || track === this.#camera) this.#lose(device)
    }
  }

  #lose(device: RtcDevice): void {
    if (device === 'camera') this.#stopCamera()
    else if (this.#microphone) {
      this.#microphone = null
      this.changed()
    }
    this.#lost.add(device)
    this.tell(device, true)
    const { signal } = this.#life
    navigator.mediaDevices.addEventListener('devicechange', this.#tryAgain, { signal })
    document.addEventListener('visibilitychange', this.#tryAgain, { signal })
  }

  readonly #tryAgain = ({ type }: Event): void => {
    const leaves = type === 'visibilitychange' && document.hidden
    if (!leaves) this.#openLost().catch(() => {})
  }

  #openLost(): Promise<void> {
    return this.#inTurn(async (life) => {
      for (const device of [...this.#lost]) await this.#openAnew(device, life)
    })
  }

  async #openOne(device: RtcDevice, life: AbortSignal): Promise<void> {
    const wanted = device === 'camera' ? { video: pictureOf(this.facing) } : { audio: true }
    this.#take(await askFor(wanted, life))
  }

  /** Opens a device that the call has had before. Where that fails, it counts as lost. */
  async #openAnew(device: RtcDevice, life: AbortSignal): Promise<void> {
    try {
      await this.#openOne(device, life)
    } catch (error) {
      life.throwIfAborted()
      log.error(`The ${device} can't be opened`, error)
      this.#lose(device)
    }
  }

  /**
   * Shows a camera's picture with the user's changes. Nothing waits for them: the other party is seen and heard
   * meanwhile.
   */
  #show(camera: MediaStreamTrack): void {
    this.#camera = camera
    const { signal } = this.#cameraLife
    void this.#changePicture(camera, signal)
      .catch(() => camera)
      .then((picture) => {
        if (signal.aborted) return
        this.#picture = picture
        this.changed()
      })
  }

  #stopCamera(): void {
    if (!this.#camera) return
    this.#cameraLife.abort()
    this.#cameraLife = new AbortController()
    this.#camera.stop()
    this.#camera = null
    this.#picture = null
    this.changed()
  }
}
