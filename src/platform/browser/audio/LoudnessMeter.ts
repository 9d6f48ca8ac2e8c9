/** dBFS of nothing at all. */
const SILENCE = -160

/** Reads how loud a microphone is just now. */
export class LoudnessMeter {
  readonly context = new AudioContext()
  readonly source: MediaStreamAudioSourceNode
  readonly #analyser = this.context.createAnalyser()
  readonly #samples = new Float32Array(this.#analyser.fftSize)

  constructor(stream: MediaStream) {
    this.source = this.context.createMediaStreamSource(stream)
    this.source.connect(this.#analyser)
  }

  /** The loudest sample of the last moment, in dBFS. */
  read(): number {
    this.#analyser.getFloatTimeDomainData(this.#samples)
    let peak = 0
    for (const sample of this.#samples) peak = Math.max(peak, Math.abs(sample))
    return peak > 0 ? Math.max(20 * Math.log10(peak), SILENCE) : SILENCE
  }

  close(): void {
    this.context.close().catch(() => {})
  }
}
