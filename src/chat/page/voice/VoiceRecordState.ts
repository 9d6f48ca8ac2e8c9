import { limit } from '~/core/limit'
import { Value } from '~/core/Notifier'
import { withTimeout } from '~/core/withTimeout'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { type Microphone, openMicrophone, type VoiceRecording } from './Microphone'
import { MIN_LEVEL, recordLevel } from './recordLevel'

const POLL_MS = 150
const STOP_MS = 2000

/**
 * Records voice messages, one at a time. Calls are carried out one after the other: a recording that starts late is
 * ended by the next call, so the microphone never stays on by itself.
 */
export class VoiceRecordState {
  /** The present loudness, from 1 to 6. */
  readonly level = new Value(MIN_LEVEL)
  #running: { microphone: Microphone; startedAt: number } | null = null
  #poll: ReturnType<typeof setInterval> | undefined
  readonly #life = new AbortController()
  readonly #inTurn = limit(1)

  /** Starts to record; false when the phone cannot record now. */
  start(): Promise<boolean> {
    return this.#inTurn(async () => {
      if (this.#running || this.#life.signal.aborted) return false
      const microphone = openMicrophone()
      try {
        if (!(await microphone.start())) return false
      } catch (error) {
        log.error('开始录音失败: ', error)
        return false
      }
      this.#running = { microphone, startedAt: performance.now() }
      this.#poll = setInterval(() => this.#readLevel(microphone), POLL_MS)
      void this.#readLevel(microphone)
      return true
    })
  }

  /** Ends the recording and gives it; null when it is shorter than a second. Rejects when the recording is lost. */
  stop(): Promise<VoiceRecording | null> {
    const liftedAt = performance.now()
    return this.#inTurn(async () => {
      const running = this.#end()
      if (!running) return null
      const { microphone, startedAt } = running
      const counted = Math.floor((liftedAt - startedAt) / 1000)
      const made = await withTimeout<{ path: string; seconds?: number } | null>(
        (answer) => microphone.stop().then(answer),
        STOP_MS,
        null,
        (late) => late && deleteFile(late.path),
      )
      if (!made) {
        await this.#release(microphone)
        if (counted < 1) return null
        throw new Error('The recorder gave no file')
      }
      const seconds = (made.seconds ?? 0) >= 1 ? made.seconds! : counted
      if (seconds >= 1) return { path: made.path, seconds }
      await deleteFile(made.path)
      return null
    })
  }

  /** Ends the recording, even one that is only about to start, and throws it away. */
  cancel(): Promise<void> {
    return this.#inTurn(async () => {
      const running = this.#end()
      if (running) await this.#release(running.microphone)
    })
  }

  dispose(): void {
    this.#life.abort()
    void this.cancel()
  }

  setLevel(level: number): void {
    this.level.set(recordLevel(level))
  }

  async #readLevel(microphone: Microphone): Promise<void> {
    try {
      const level = await microphone.level()
      if (microphone === this.#running?.microphone) this.setLevel(level)
    } catch (error) {
      log.error('录音振幅轮询失败: ', error)
    }
  }

  #end() {
    const running = this.#running
    this.#running = null
    clearInterval(this.#poll)
    this.setLevel(MIN_LEVEL)
    return running
  }

  async #release(microphone: Microphone): Promise<void> {
    try {
      await microphone.cancel()
    } catch (error) {
      log.error('取消录音失败: ', error)
    }
  }
}

async function deleteFile(path: string): Promise<void> {
  try {
    await platform.files.delete(path)
  } catch (error) {
    log.error('删除录音文件失败: ', error)
  }
}
