import { type RtcDevices, RtcError } from '../../rtc'
import type { LocalTracks } from './PeerLink'

type Facing = 'user' | 'environment'

/** Upright, whichever way the camera sits in the phone. */
const pictureOf = (facing: Facing): MediaTrackConstraints => ({
  facingMode: facing,
  width: { ideal: 480 },
  height: { ideal: 960 },
  aspectRatio: { ideal: 0.5 },
  frameRate: { ideal: 15, max: 15 },
  // Browsers that know it cut the picture to size.
  ...{ resizeMode: 'crop-and-scale' },
})

/** The microphone and the camera of the present call. Whatever is opened is closed again by `close`, at once. */
export class LocalMedia {
  facing: Facing = 'user'
  #microphone: MediaStreamTrack | null = null
  #camera: MediaStreamTrack | null = null
  /** What the other party sees: the camera's picture, or what has been made of it. */
  #picture: MediaStreamTrack | null = null
  #changePicture: RtcDevices['changePicture'] = null
  #life = new AbortController()

  constructor(private readonly changed: () => void) {}

  get tracks(): LocalTracks {
    return { microphone: this.#microphone, picture: this.#picture }
  }

  get pictureSize(): { width: number; height: number } {
    const { width = 0, height = 0 } = this.#camera?.getSettings() ?? {}
    return { width, height }
  }

  /** What is open already stays as it is. */
  async open({ camera, changePicture }: RtcDevices, signal: AbortSignal): Promise<void> {
    this.#changePicture = changePicture
    const wanted = { audio: !this.#microphone, video: camera && !this.#camera && pictureOf(this.facing) }
    if (!wanted.audio && !wanted.video) return
    const ended = AbortSignal.any([signal, this.#life.signal])
    const stream = await askFor(wanted, ended)
    const [microphone] = stream.getAudioTracks()
    if (microphone) this.#microphone = microphone
    await this.#show(stream.getVideoTracks()[0], ended)
  }

  /** Only the own camera: the other party's picture stays. */
  async enableCamera(on: boolean): Promise<void> {
    if (!on) {
      this.#stopCamera()
    } else if (!this.#camera) {
      const ended = this.#life.signal
      const stream = await askFor({ video: pictureOf(this.facing) }, ended)
      await this.#show(stream.getVideoTracks()[0], ended)
    }
    this.changed()
  }

  /** Most phones open one camera at a time, so the old one is closed first. */
  async switchCamera(): Promise<void> {
    const before = this.facing
    this.facing = before === 'user' ? 'environment' : 'user'
    this.#stopCamera()
    try {
      await this.enableCamera(true)
    } catch (error) {
      this.facing = before
      await this.enableCamera(true)
      throw error
    }
  }

  mute(mute: boolean): void {
    if (this.#microphone) this.#microphone.enabled = !mute
  }

  close(): void {
    this.#life.abort()
    this.#life = new AbortController()
    this.#microphone?.stop()
    this.#microphone = null
    this.#stopCamera()
    this.changed()
  }

  async #show(camera: MediaStreamTrack | undefined, signal: AbortSignal): Promise<void> {
    if (!camera) return
    this.#camera = camera
    const change = this.#changePicture
    const picture = change ? await change(camera, signal).catch(() => camera) : camera
    if (this.#camera === camera) this.#picture = picture
    else if (picture !== camera) picture.stop()
    signal.throwIfAborted()
    this.changed()
  }

  #stopCamera(): void {
    this.#camera?.stop()
    this.#picture?.stop()
    this.#camera = null
    this.#picture = null
  }
}

/** Tracks that come when nobody wants them any more are stopped. */
async function askFor(wanted: MediaStreamConstraints, signal: AbortSignal): Promise<MediaStream> {
  signal.throwIfAborted()
  const { mediaDevices } = navigator
  if (!mediaDevices) throw new RtcError('当前页面不能使用麦克风和摄像头，请通过 https 地址打开')
  const stream = await mediaDevices.getUserMedia(wanted).catch((error: DOMException) => {
    if (error.name === 'NotFoundError' && wanted.audio && wanted.video) {
      return mediaDevices.getUserMedia({ audio: wanted.audio })
    }
    throw new RtcError(failures[error.name] ?? '麦克风或摄像头无法打开，请稍后再试', { cause: error })
  })
  if (signal.aborted) {
    for (const track of stream.getTracks()) track.stop()
    throw signal.reason
  }
  return stream
}

const failures: Record<string, string> = {
  NotAllowedError: '没有麦克风或摄像头权限，请在设置中开启',
  NotFoundError: '没有找到麦克风',
  NotReadableError: '麦克风或摄像头正被其他应用使用',
}
