import { playOn } from './playOn'

/**
 * The volume without the loudspeaker. A browser can't choose the earpiece, so the voice is as low as one held to the
 * ear.
 */
const QUIET = 0.4

/** Plays the other party's sound, whether a page shows the call or not. */
export class PeerSound {
  #playing: AbortController | null = null

  constructor(private readonly element: HTMLAudioElement) {}

  play(track: MediaStreamTrack | null): void {
    this.#playing?.abort()
    this.element.srcObject = track && new MediaStream([track])
    if (!track) return
    this.#playing = new AbortController()
    playOn(this.element, this.#playing.signal)
    this.element.play().catch(() => {})
  }

  /** False when the browser leaves the volume to the phone's own keys, as those of iPhones do. */
  setLoud(loud: boolean): boolean {
    const { element } = this
    element.volume = QUIET
    const isHeard = element.volume < 1
    if (loud) element.volume = 1
    return isHeard
  }
}
