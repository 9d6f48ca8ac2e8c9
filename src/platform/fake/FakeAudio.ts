import type {
  Audio,
  AudioPlayer,
  AudioRecorder,
  AudioState,
  Files,
  LocalFile,
  MediaKeys,
  NowPlaying,
  PlayOptions,
} from '../Platform'

/** Players that only keep their state, and recorders that give a small file of a set length. */
export class FakeAudio implements Audio {
  readonly players: FakePlayer[] = []
  readonly recorders: FakeRecorder[] = []
  /** The error with which every `play` fails; null when none does. */
  playError: unknown = null
  /** The error with which every recorder's `start` fails; null when none does. */
  microphoneError: unknown = null
  recordedMs = 3000
  /** The sound that the phone shows on its locked screen, and the keys there. */
  nowPlaying: NowPlaying | null = null
  mediaKeys: MediaKeys | null = null

  constructor(private readonly files: Files) {}

  /** The player that was made last. */
  get player(): FakePlayer | undefined {
    return this.players.at(-1)
  }

  createPlayer(): AudioPlayer {
    const player = new FakePlayer(this)
    this.players.push(player)
    return player
  }

  createRecorder(format: 'm4a' | 'wav' = 'm4a'): AudioRecorder {
    const recorder = new FakeRecorder(this, (name, blob) => this.files.create(name, blob), format)
    this.recorders.push(recorder)
    return recorder
  }

  showPlaying(now: NowPlaying | null, keys: MediaKeys): void {
    this.nowPlaying = now
    this.mediaKeys = keys
  }
}

class FakePlayer implements AudioPlayer {
  state: AudioState = 'stopped'
  position = 0
  duration = 0
  source = ''
  options: PlayOptions = {}
  disposed = false
  readonly #listeners = new Set<(state: AudioState) => void>()
  readonly #followers = new Set<() => void>()

  constructor(private readonly audio: FakeAudio) {}

  async play(source: string, options: PlayOptions = {}): Promise<void> {
    if (this.audio.playError) {
      this.stop()
      throw this.audio.playError
    }
    this.source = source
    this.options = options
    this.position = options.from ?? 0
    this.#set('playing')
  }

  pause(): void {
    if (this.state === 'playing') this.#set('paused')
  }

  async resume(): Promise<void> {
    if (this.state === 'paused') this.#set('playing')
  }

  seek(ms: number): void {
    this.position = ms
  }

  stop(): void {
    this.position = 0
    if (this.state !== 'stopped') this.#set('stopped')
  }

  /** Lets the sound play on for so long. */
  pass(ms: number): void {
    for (let left = ms; left > 0 && this.state === 'playing'; left -= 250) {
      this.position += Math.min(250, left)
      for (const follow of [...this.#followers]) follow()
    }
  }

  /** Lets the sound play to its end. */
  complete(): void {
    this.position = this.duration
    this.#set('completed')
  }

  onState(listener: (state: AudioState) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  onProgress(listener: () => void): () => void {
    this.#followers.add(listener)
    return () => this.#followers.delete(listener)
  }

  dispose(): void {
    this.stop()
    this.disposed = true
    this.#listeners.clear()
    this.#followers.clear()
  }

  #set(state: AudioState): void {
    this.state = state
    for (const listener of [...this.#listeners]) listener(state)
  }
}

class FakeRecorder implements AudioRecorder {
  recording = false
  isLost = false
  level = -30

  constructor(
    private readonly audio: FakeAudio,
    private readonly create: (name: string, blob: Blob) => LocalFile,
    readonly format: 'm4a' | 'wav',
  ) {}

  async start(): Promise<void> {
    if (this.audio.microphoneError) throw this.audio.microphoneError
    this.recording = true
  }

  async stop(): Promise<{ file: LocalFile; durationMs: number } | null> {
    if (!this.recording) return null
    this.recording = false
    const type = this.format === 'wav' ? 'audio/wav' : 'audio/mp4'
    const file = this.create(`voice.${this.format}`, new Blob(['sound'], { type }))
    return { file, durationMs: this.audio.recordedMs }
  }

  async cancel(): Promise<void> {
    this.recording = false
  }

  amplitude(): number {
    return this.recording ? this.level : -160
  }
}
