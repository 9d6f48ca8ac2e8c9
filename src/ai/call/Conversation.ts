import { sleep } from '~/core/signals'
import { deliverRecording } from '~/media/upload/deliverRecording'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { type AudioRecorder, PlaybackBlockedError } from '~/platform/Platform'
import { type AiChatState, FIRST_TURN, nextTurn, PAUSE_MS, type Turn, type TurnEvent } from './turns'

const LISTEN_EVERY_MS = 200
/** How long an answer may take. After that the app listens again, and still plays the answer when it comes. */
const ANSWER_MS = 30_000
/** How much too early a timer may ring, in ms. */
const EARLY_MS = 5

interface Surroundings {
  /** Hands a recording of the user to the service; `audio` is the key of the uploaded file. */
  speak(audio: string): Promise<unknown>
  turned(turn: AiChatState): void
  /** Hears whether an answer waits for the user to touch the screen; after the touch `hear` plays the answer. */
  waitsForTouch(waits: boolean): void
  /** Hears that the microphone can't be opened any more. */
  noMicrophone(): void
}

/**
 * Microphone and loudspeaker of a call with a companion: records the user until they have finished, sends the
 * recording, and plays the answer. Everything ends with the call's signal, and no recording stays on the phone.
 */
export class Conversation {
  readonly #player = platform.audio.createPlayer()
  #turn: Turn = FIRST_TURN
  /** The present recorder. Each recording has its own, so that a recorder that starts too late can be stopped alone. */
  #recorder: AudioRecorder | null = null
  #pause: ReturnType<typeof setTimeout> | undefined
  /** The number of the turn in which the player has last begun to sound. */
  #playedIn = -1
  #answer = ''

  constructor(
    private readonly around: Surroundings,
    private readonly call: AbortSignal,
  ) {}

  start(): void {
    const listening = setInterval(this.#hearLevel, LISTEN_EVERY_MS)
    this.#player.onState((state) => {
      if (state === 'completed' || state === 'stopped') this.take({ type: 'over', number: this.#playedIn })
    })
    const release = () => {
      clearInterval(listening)
      clearTimeout(this.#pause)
      this.#player.dispose()
      this.#dropRecording()
    }
    this.call.addEventListener('abort', release, { once: true })
    void this.#listen()
  }

  take(event: TurnEvent): void {
    if (this.call.aborted) return
    const before = this.#turn
    const [turn, effect] = nextTurn(before, event, performance.now())
    this.#turn = turn
    if (turn.turn !== before.turn) {
      log(`chatState: ${before.turn} -> ${turn.turn}`)
      this.around.turned(turn.turn)
    }
    if (turn.quietSince !== before.quietSince) {
      clearTimeout(this.#pause)
      if (turn.quietSince !== null) this.#pause = setTimeout(this.#hearLevel, PAUSE_MS + EARLY_MS)
    }
    if (effect === 'listen') void this.#listen()
    else if (effect === 'send') void this.#send()
    else if (effect === 'hangUp') this.around.noMicrophone()
    else if (effect) void this.#play(effect.play)
  }

  /** Plays an answer that waits for the user's touch. Has to be called right after the touch. */
  hear(): void {
    if (this.#turn.turn === 'botSpeak') void this.#play(this.#answer)
  }

  readonly #hearLevel = (): void => {
    if (this.#recorder?.isLost) this.take({ type: 'over', number: this.#turn.number })
    else if (this.#recorder) this.take({ type: 'level', level: this.#recorder.amplitude() })
  }

  async #listen(): Promise<void> {
    this.#dropRecording()
    this.#player.stop()
    const { number } = this.#turn
    const recorder = platform.audio.createRecorder('m4a', { raw: true })
    this.#recorder = recorder
    try {
      await recorder.start()
      if (this.#recorder !== recorder) await recorder.cancel()
    } catch (error) {
      log.error('启动录音失败: ', error)
      this.take({ type: 'noMicrophone', number })
    }
  }

  async #send(): Promise<void> {
    const { number } = this.#turn
    const recorder = this.#recorder
    this.#recorder = null
    const taken = await recorder?.stop().catch((error) => log.error('停止录音并上传失败: ', error))
    const isSent = taken && (await deliverRecording(taken.file.path, this.around.speak, this.call))
    if (isSent) await sleep(ANSWER_MS, this.call).catch(() => {})
    this.take({ type: 'over', number })
  }

  async #play(url: string): Promise<void> {
    this.#dropRecording()
    this.#answer = url
    const { number } = this.#turn
    const isOver = () => this.call.aborted || number !== this.#turn.number
    try {
      await this.#player.play(url, { goesOn: true })
      if (isOver()) return
      this.#playedIn = number
      this.around.waitsForTouch(false)
    } catch (error) {
      if (isOver()) return
      log.error('播放AI音频失败: ', error)
      if (error instanceof PlaybackBlockedError) this.around.waitsForTouch(true)
      else this.take({ type: 'over', number })
    }
  }

  #dropRecording(): void {
    const recorder = this.#recorder
    this.#recorder = null
    recorder?.cancel().catch((error) => log.error('停止录音失败: ', error))
  }
}
