/**
 * The volume without the loudspeaker. A browser can't choose the earpiece, so the voice is as low as one held to the
 * ear.
 */
const QUIET = 0.4

/** Plays the other party's sound, whether a page shows the call or not. */
export class PeerSound {
  #touched: AbortController | null = null

  constructor(private readonly element: HTMLAudioElement) {}

  play(track: MediaStreamTrack | null): void {
    this.#touched?.abort()
    this.element.srcObject = track && new MediaStream([track])
    if (track) this.#start()
  }

  setLoud(loud: boolean): void {
    this.element.volume = loud ? 1 : QUIET
  }

  /** Starts the sound, in some browsers only with the user's next touch. */
  #start(): void {
    this.element.play().catch((error: DOMException) => {
      if (error.name !== 'NotAllowedError') return
      this.#touched = new AbortController()
      addEventListener('pointerup', () => this.#start(), { once: true, signal: this.#touched.signal })
    })
  }
}
