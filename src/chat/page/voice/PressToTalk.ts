import { inCallProvider } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { takeSound } from '~/core/takeSound'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { isAllowed } from '~/platform/Platform'
import { showToast } from '~/ui/feedback/toast'
import { requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'
import type { VoiceRecording } from './Microphone'
import { VoiceRecordState } from './VoiceRecordState'

export type VoiceRecordPhase = 'idle' | 'recording' | 'canceling'

/** The distance above the button from which a lifted finger throws the recording away. */
const CANCEL_ABOVE = 70
const TICK_MS = 20

/** The work of the press-to-talk button: records while it is held, then sends the recording or throws it away. */
export class PressToTalk {
  readonly phase = new Value<VoiceRecordPhase>('idle')
  readonly recorder = new VoiceRecordState()
  readonly #life = new AbortController()
  /** Gives a signal for each press, by which late answers see whether the finger is still there. */
  readonly #presses = latest(this.#life.signal)
  readonly #silence = () => this.cancel()
  #isStarting = false

  constructor(private readonly onRecorded: (recording: VoiceRecording) => void) {
    const { signal } = this.#life
    platform.lifecycle.subscribe((state) => state === 'paused' && this.cancel(), { signal })
  }

  async press(): Promise<void> {
    if (inCallProvider.state) return showToast('正在通话中，请稍后再试')
    const press = this.#presses.next()
    if (!(await this.#mayRecord()) || press.aborted || !takeSound(this.#silence)) return
    tick()
    const started = await this.recorder.start()
    // The finger was lifted meanwhile, which has ended the recording. The user need not be told.
    if (press.aborted) return
    if (started) this.phase.set('recording')
    else showToast('无法录音，请检查麦克风是否可用')
  }

  /** Starts to record with one tap and sends with the next, for users who can't hold the button. */
  async tap(): Promise<void> {
    if (this.#isStarting || this.phase.state !== 'idle') return this.release()
    this.#isStarting = true
    try {
      await this.press()
    } finally {
      this.#isStarting = false
    }
  }

  /** Takes the finger's place, in pixels below the button's upper edge. */
  move(y: number): void {
    const next = y < -CANCEL_ABOVE ? 'canceling' : 'recording'
    if (this.phase.state === 'idle' || next === this.phase.state) return
    if (next === 'canceling') tick()
    this.phase.set(next)
  }

  async release(): Promise<void> {
    if (this.phase.state !== 'recording') return this.cancel()
    this.#end()
    try {
      const recording = await this.recorder.stop()
      if (this.#life.signal.aborted) return
      if (recording) this.onRecorded(recording)
      else showToast('录音时间太短')
    } catch (error) {
      log.error('停止录音失败: ', error)
      if (!this.#life.signal.aborted) showToast('录音失败，请重试')
    }
  }

  cancel(): void {
    this.#end()
    void this.recorder.cancel()
  }

  dispose(): void {
    this.#life.abort()
    this.#end()
    this.recorder.dispose()
  }

  #end(): void {
    this.#presses.abort()
    this.phase.set('idle')
  }

  /**
   * Whether the app may record. A press that has to ask for the permission records nothing: the finger was needed for
   * the answer.
   */
  async #mayRecord(): Promise<boolean> {
    if (isOhos() || isAllowed(await platform.permissions.status('microphone'))) return true
    const { microphone } = await requestPermissionsWithRationale(['microphone'])
    if (!isAllowed(microphone) && !this.#life.signal.aborted) {
      showToast(
        microphone === 'permanentlyDenied'
          ? '麦克风权限未开启，请到系统设置中开启后再发送语音'
          : '麦克风权限未开启，请允许后再发送语音',
      )
    }
    return false
  }
}

const tick = () => platform.vibration.vibrate(TICK_MS)
