import type { AudioRecorder, Files, LocalFile } from '../../Platform'
import type { LoudnessMeter } from './LoudnessMeter'

/** A running recording of a microphone. */
export interface Capture {
  /** Ends the recording; null when it holds nothing. */
  finish(): Promise<{ blob: Blob; extension: string } | null>
}

/**
 * Loads the code for recordings. The app calls this ahead, since a user who holds the button to speak doesn't wait for
 * code.
 */
export const loadRecording = () => Promise.all([import('./LoudnessMeter'), import('./recordCompressed')])

const RAW = { autoGainControl: false, echoCancellation: false, noiseSuppression: false }

interface Recording {
  stream: MediaStream
  meter: LoudnessMeter
  capture: Capture
  startedAt: number
}

/**
 * Records with the browser. The microphone is open from `start` to `stop`, `cancel` or the end of the page, and not a
 * moment longer.
 */
export class BrowserRecorder implements AudioRecorder {
  #recording: Recording | null = null
  /**
   * A number that changes with every `start`, `stop` and `cancel`: a microphone that opens too late is closed again.
   */
  #turn = 0

  constructor(
    private readonly files: Files,
    private readonly format: 'm4a' | 'wav' = 'm4a',
    private readonly options: { raw?: boolean } = {},
  ) {}

  get isLost(): boolean {
    return this.#recording?.stream.active === false
  }

  async start(): Promise<void> {
    await this.cancel()
    const turn = this.#turn
    const stream = await navigator.mediaDevices.getUserMedia({ audio: this.options.raw ? RAW : true })
    if (turn !== this.#turn) return release(stream)
    let meter: LoudnessMeter | undefined
    try {
      const [{ LoudnessMeter }, { recordCompressed }] = await loadRecording()
      meter = new LoudnessMeter(stream)
      const capture = await (this.format === 'wav'
        ? (await import('./recordWav')).recordWav(meter.context, meter.source)
        : recordCompressed(stream))
      if (turn !== this.#turn) throw new DOMException('The recording was cancelled', 'AbortError')
      this.#recording = { stream, meter, capture, startedAt: performance.now() }
      window.addEventListener('pagehide', this.#leave)
    } catch (error) {
      meter?.close()
      release(stream)
      if (turn === this.#turn) throw error
    }
  }

  async stop(): Promise<{ file: LocalFile; durationMs: number } | null> {
    const recording = this.#forget()
    if (!recording) return null
    const durationMs = Math.round(performance.now() - recording.startedAt)
    try {
      // The user has spoken on for nobody.
      if (!recording.stream.active) throw new Error('麦克风已断开')
      const sound = await recording.capture.finish()
      return (
        sound && { file: this.files.create(`voice_${Date.now()}.${sound.extension}`, sound.blob), durationMs }
      )
    } finally {
      letGo(recording)
    }
  }

  async cancel(): Promise<void> {
    const recording = this.#forget()
    if (recording) letGo(recording)
  }

  amplitude(): number {
    return this.#recording?.meter.read() ?? -160
  }

  #forget(): Recording | null {
    this.#turn++
    const recording = this.#recording
    this.#recording = null
    window.removeEventListener('pagehide', this.#leave)
    return recording
  }

  readonly #leave = () => void this.cancel()
}

function letGo({ stream, meter }: Recording): void {
  meter.close()
  release(stream)
}

function release(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop()
}
