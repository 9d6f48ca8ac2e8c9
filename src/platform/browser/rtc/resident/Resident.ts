import type { Resident as Looks, PeerFrame } from '../callFrames'
import { PeerLink } from '../PeerLink'
import { ResidentPicture } from './ResidentPicture'
import { ResidentVoice } from './ResidentVoice'

/**
 * Plays somebody who lives in the local service, at the other end of a connection within this page. A real service has
 * real people and needs nothing of this folder, which is loaded with the first call to such a person.
 */
export class Resident {
  readonly #voice: ResidentVoice
  readonly #picture: ResidentPicture | null = null
  #link: PeerLink | null = null

  private constructor(
    looks: Looks,
    private readonly say: (frame: PeerFrame) => void,
  ) {
    this.#voice = new ResidentVoice(looks)
    if (looks.backdrop) this.#picture = new ResidentPicture(looks, () => this.#voice.loudness)
  }

  /** Makes the person. `address` is that of the call; the same service sends the voice and the pictures. */
  static async enter(looks: Looks, address: string, say: (frame: PeerFrame) => void): Promise<Resident> {
    const whole = (path: string) => new URL(path, address).href
    const { voice, backdrop, faces } = looks
    const pictures = { backdrop: backdrop && whole(backdrop), faces: faces.map(whole) }
    const resident = new Resident({ ...looks, ...pictures, voice: voice.map(whole) }, say)
    await resident.#picture?.ready
    return resident
  }

  take(frame: PeerFrame): void {
    this.#link ??= new PeerLink(
      frame.link,
      false,
      () => ({ microphone: this.#voice.track, picture: this.#picture?.track ?? null }),
      {
        send: this.say,
        received: (track) => this.#voice.listenTo(track),
        changed: (state) => state === 'connected' && this.#arrive(frame.link),
        noAddress() {},
      },
    )
    void this.#link.take(frame)
  }

  leave(): void {
    this.#link?.close()
    this.#voice.stop()
    this.#picture?.stop()
  }

  #arrive(link: string): void {
    this.say({ type: 'camera', link, on: this.#picture !== null })
    this.#voice.start()
  }
}
