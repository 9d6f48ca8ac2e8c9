import type { RtcDevices } from '../../rtc'
import { askFor, type Facing, pictureOf } from './askFor'
import type { LocalTracks } from './PeerLink'

/** The microphone and the camera of the present call. `close` turns off at once whatever is open. */
export class LocalMedia {
  facing: Facing = 'user'
  #microphone: MediaStreamTrack | null = null
  #camera: MediaStreamTrack | null = null
  /** The picture that the other party sees: the camera's, or a changed one. */
  #picture: MediaStreamTrack | null = null
  #changePicture: RtcDevices['changePicture'] = async (camera) => camera
  #life = new AbortController()
  #cameraLife = new AbortController()
  /**
   * The queue of the calls to this object: the browser asks the user for one thing after the other, and the last wish
   * counts.
   */
  #turn: Promise<unknown> = Promise.resolve()

  constructor(private readonly changed: () => void) {}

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
      const stream = await askFor(wanted, ended)
      this.#microphone ??= stream.getAudioTracks()[0] ?? null
      this.#show(stream.getVideoTracks()[0])
    })
  }

  /** Turns the user's own camera on or off; the other party's picture stays. */
  enableCamera(on: boolean): Promise<void> {
    return this.#inTurn(async (life) => {
      if (on === (this.#camera !== null)) return
      if (on) await this.#openCamera(life)
      else this.#stopCamera()
    })
  }

  /** Changes to the other camera. The old one is closed first, since most phones open one at a time. */
  switchCamera(): Promise<void> {
    return this.#inTurn(async (life) => {
      const before = this.facing
      this.facing = before === 'user' ? 'environment' : 'user'
      this.#stopCamera()
      try {
        await this.#openCamera(life)
      } catch (error) {
        this.facing = before
        await this.#openCamera(life)
        throw error
      }
    })
  }

  mute(mute: boolean): void {
    if (this.#microphone) this.#microphone.enabled = !mute
  }

  close(): void {
    this.#life.abort()
    this.#life = new AbortController()
    this.#turn = Promise.resolve()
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

  async #openCamera(life: AbortSignal): Promise<void> {
    const stream = await askFor({ video: pictureOf(this.facing) }, life)
    this.#show(stream.getVideoTracks()[0])
  }

  /**
   * Shows a camera's picture with the user's changes. Nothing waits for them: the other party is seen and heard
   * meanwhile.
   */
  #show(camera: MediaStreamTrack | undefined): void {
    if (!camera) return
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
