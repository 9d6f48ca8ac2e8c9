/** The loudness of complete silence, in dBFS. */
const SILENCE = -160
/** The most samples that a browser keeps: two thirds of a second. */
const KEPT_SAMPLES = 32_768
/** The time, in seconds, by which two readings overlap, so that nothing is missed between them. */
const OVERLAP = 0.02

/** Measures the loudness of a microphone. */
export class LoudnessMeter {
  readonly context = new AudioContext()
  readonly source: MediaStreamAudioSourceNode
  readonly #analyser = new AnalyserNode(this.context, { fftSize: KEPT_SAMPLES })
  readonly #samples = new Float32Array(KEPT_SAMPLES)
  /** The time of the last reading, by the clock of the context. */
  #readAt = 0

  constructor(stream: MediaStream) {
    this.source = this.context.createMediaStreamSource(stream)
    this.source.connect(this.#analyser)
  }

  /** The loudest sample since the last reading, in dBFS: a short word may lie between two readings. */
  read(): number {
    const { currentTime, sampleRate } = this.context
    const fresh = Math.ceil((currentTime - this.#readAt + OVERLAP) * sampleRate)
    this.#readAt = currentTime
    this.#analyser.getFloatTimeDomainData(this.#samples)
    let peak = 0
    for (const sample of this.#samples.subarray(-fresh)) peak = Math.max(peak, Math.abs(sample))
    return peak > 0 ? Math.max(20 * Math.log10(peak), SILENCE) : SILENCE
  }

  close(): void {
    this.context.close().catch(() => {})
  }
}
