import type { Resident } from '../callFrames'

const LISTEN_MS = 1800
/** The time for which the resident lets the user speak before the next line. */
const PATIENCE_MS = 8000
const LOUD = 0.02

/** Says one line after the other, and waits while the user speaks. */
export class ResidentVoice {
  readonly #context = new AudioContext()
  readonly #out = this.#context.createMediaStreamDestination()
  readonly #own = this.#context.createAnalyser()
  readonly #heard = this.#context.createAnalyser()
  readonly #ear = Object.assign(new Audio(), { muted: true })
  readonly #samples = new Float32Array(512)
  #next: ReturnType<typeof setTimeout> | undefined
  #line = 0

  constructor(private readonly looks: Resident) {
    this.#own.connect(this.#out)
    for (const analyser of [this.#own, this.#heard]) analyser.fftSize = this.#samples.length
  }

  get track(): MediaStreamTrack {
    return this.#out.stream.getAudioTracks()[0] as MediaStreamTrack
  }

  /** The loudness of the resident's voice at this moment, from 0 to 1. */
  get loudness(): number {
    return this.#loudnessOf(this.#own)
  }

  listenTo(track: MediaStreamTrack): void {
    if (track.kind !== 'audio') return
    const stream = new MediaStream([track])
    // Chromium delivers the sound of a connection only when an element plays it too.
    this.#ear.srcObject = stream
    this.#context.createMediaStreamSource(stream).connect(this.#heard)
  }

  start(): void {
    this.#next ??= setTimeout(() => this.#speak(), 400)
  }

  stop(): void {
    clearTimeout(this.#next)
    this.#ear.srcObject = null
    void this.#context.close()
  }

  #speak(): void {
    this.#sayLine().catch(() => {
      // The line could not be loaded. The next line is tried a little later.
      if (this.#context.state !== 'closed') this.#listen(LISTEN_MS, PATIENCE_MS)
    })
  }

  async #sayLine(): Promise<void> {
    const { voice, pitch } = this.looks
    // The first line is the greeting, which is not repeated.
    const line = this.#line < voice.length ? this.#line : 1 + ((this.#line - 1) % (voice.length - 1))
    this.#line++
    const file = await fetch(voice[line] as string)
    const sound = await file.arrayBuffer().then((bytes) => this.#context.decodeAudioData(bytes))
    if (this.#context.state === 'closed') return
    const source = this.#context.createBufferSource()
    source.buffer = sound
    source.playbackRate.value = pitch
    source.connect(this.#own)
    source.onended = () => this.#listen(LISTEN_MS, PATIENCE_MS)
    source.start()
  }

  /** Says the next line when the user has been quiet for a moment, or after `patienceMs`. */
  #listen(quietMs: number, patienceMs: number): void {
    const step = 200
    this.#next = setTimeout(() => {
      const quiet = this.#loudnessOf(this.#heard) > LOUD ? LISTEN_MS : quietMs - step
      if (quiet <= 0 || patienceMs <= 0) this.#speak()
      else this.#listen(quiet, patienceMs - step)
    }, step)
  }

  #loudnessOf(analyser: AnalyserNode): number {
    analyser.getFloatTimeDomainData(this.#samples)
    return Math.sqrt(this.#samples.reduce((sum, value) => sum + value * value, 0) / this.#samples.length)
  }
}
