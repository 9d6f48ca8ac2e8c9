import { Notifier } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { takeSound } from '~/core/takeSound'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { platform } from '~/platform/current'
import { errorToMessage, tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { profileApi } from '../profileApi'
import { createVoiceSignDevice, type VoiceSignDevice } from './VoiceSignDevice'

export interface VoiceSignState {
  readonly phase: 'idle' | 'starting' | 'recording' | 'stopping' | 'recorded' | 'playing'
  /** Rises while recording and falls while playing; otherwise the length of the recording. */
  readonly seconds: number
  readonly submitting: boolean
}

interface Recording {
  readonly path: string
  readonly seconds: number
}

const idle: VoiceSignState = { phase: 'idle', seconds: 0, submitting: false }
const SHORTEST_SECONDS = 3
const LONGEST_SECONDS = 30
const TOO_SHORT = '录制时长不足3秒哦'
const NO_PERMISSION = '无法获取到录音权限，请手动到设置中开启'
const WENT_WRONG = '录音出错了，请重试！'

/**
 * Records a voice sign while the user holds the button, plays it and hands it in. Lifting the finger always releases
 * the microphone, even while the phone is still opening it, and so does leaving the app.
 */
export class VoiceSignRecorder extends Notifier<VoiceSignState> {
  readonly #device: VoiceSignDevice
  /** Each recording or playback has a signal that ends with it, so that a late answer changes nothing of the next. */
  readonly #steps
  #ticker: ReturnType<typeof setInterval> | undefined
  #recording: Recording | null = null
  #held = false
  readonly #silence = () => this.#silenced()

  constructor(private readonly page: AbortSignal) {
    super(idle)
    this.#device = createVoiceSignDevice()
    this.#steps = latest(page)
    const end = () => {
      clearInterval(this.#ticker)
      this.#device.dispose()
    }
    page.addEventListener('abort', end, { once: true })
    platform.lifecycle.subscribe((state) => state === 'paused' && this.release(), { signal: page })
  }

  async press(): Promise<void> {
    if (this.state.phase !== 'idle' || !takeSound(this.#silence)) return
    this.#held = true
    const step = this.#steps.next()
    this.patch({ phase: 'starting', seconds: 0 })
    let failure: string | null = null
    try {
      if (!(await this.#device.start())) failure = NO_PERMISSION
    } catch (error) {
      failure = `${WENT_WRONG}错误：${errorToMessage(error)}`
    }
    if (step.aborted) return this.#device.reset()
    if (failure || !this.#held) {
      if (!failure) this.#device.reset()
      this.publish(idle)
      return showToast(failure ?? TOO_SHORT)
    }
    this.patch({ phase: 'recording' })
    this.#tick((passed) => {
      this.patch({ seconds: Math.min(passed, LONGEST_SECONDS) })
      if (passed >= LONGEST_SECONDS) void this.release()
    })
  }

  async release(): Promise<void> {
    this.#held = false
    if (this.state.phase !== 'recording') return
    const step = this.#steps.next()
    clearInterval(this.#ticker)
    this.patch({ phase: 'stopping' })
    try {
      const { path, seconds: measured, message } = await this.#device.stop()
      if (step.aborted) return
      const seconds = measured > 0 ? measured : this.state.seconds
      if (path && seconds >= SHORTEST_SECONDS) {
        this.#recording = { path, seconds }
        return this.patch({ phase: 'recorded', seconds })
      }
      this.#device.reset()
      showToast(message || (seconds < SHORTEST_SECONDS ? TOO_SHORT : WENT_WRONG))
    } catch (error) {
      if (step.aborted) return
      tellFailure(error, `${WENT_WRONG}错误：`)
    }
    this.publish(idle)
  }

  /** Starts to record with one tap and ends with the next, for users who can't hold the button. */
  tap(): Promise<void> {
    return this.state.phase === 'idle' ? this.press() : this.release()
  }

  async play(): Promise<void> {
    const recording = this.#recording
    if (this.state.phase !== 'recorded' || this.state.submitting || !recording) return
    if (!takeSound(this.#silence)) return
    const step = this.#steps.next()
    this.patch({ phase: 'playing' })
    this.#tick((passed) => this.patch({ seconds: Math.max(0, recording.seconds - passed) }))
    const ended = () => {
      if (!step.aborted) this.#stopPlaying()
    }
    try {
      await this.#device.play(recording, ended)
      if (step.aborted) this.#device.stopPlayback()
    } catch (error) {
      if (step.aborted) return
      tellFailure(error, '播放出错：')
      ended()
    }
  }

  discard(): void {
    if (this.state.submitting) return
    this.#steps.abort()
    clearInterval(this.#ticker)
    this.#device.stopPlayback()
    this.#device.reset()
    this.#recording = null
    this.publish(idle)
  }

  /** Hands the recording in. Gives whether the service has taken it; a failure is shown to the user. */
  async submit(): Promise<boolean> {
    const recording = this.#recording
    if (this.state.submitting) return false
    if (!recording) {
      showToast('录音参数错误，请录音重试')
      return false
    }
    if (this.state.phase === 'playing') this.#silenced()
    this.patch({ submitting: true })
    try {
      const key = await new ObjectStorageUploader().uploadFile(recording.path, 'user/message', '录音上传失败')
      await profileApi.requestUpdateVoice({ voiceUrl: key, length: recording.seconds })
      return true
    } catch (error) {
      tellFailure(error, '上传失败，请稍后重试：')
      return false
    } finally {
      if (!this.page.aborted) this.patch({ submitting: false })
    }
  }

  /** Stops when something else wants to be heard, such as a call: a playback can be repeated, a recording is lost. */
  #silenced(): void {
    const { phase } = this.state
    if (this.page.aborted) return
    if (phase === 'playing') {
      this.#steps.abort()
      this.#device.stopPlayback()
      this.#stopPlaying()
    } else if (phase !== 'idle' && phase !== 'recorded') this.discard()
  }

  #stopPlaying(): void {
    clearInterval(this.#ticker)
    this.patch({ phase: 'recorded', seconds: this.#recording?.seconds ?? 0 })
  }

  /** Calls `each` with the seconds that have passed, by the clock: timers of a page in the background come late. */
  #tick(each: (passedSeconds: number) => void): void {
    clearInterval(this.#ticker)
    const begun = performance.now()
    this.#ticker = setInterval(() => each(Math.floor((performance.now() - begun) / 1000)), 250)
  }
}
