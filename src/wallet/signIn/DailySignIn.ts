import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { post } from '~/net/endpoint'
import { tellFailure } from '~/ui/feedback/errors'
import { findTodaySignItem, type SignDetailItem, SignInInfo } from './SignInInfo'

const api = {
  getSignInInfo: post('user/welfare/signin/info', SignInInfo).takes<{ queryType: 'UserClick' }>(),
  signIn: post('user/welfare/signin/sign', SignInInfo).takes<{ dayIndex: number }>(),
  /** Turns the daily reminder on or off: each request changes it. */
  setSignInRemind: post('user/welfare/signin/remind'),
}

export interface SignInState {
  readonly phase: 'loading' | 'data' | 'error'
  readonly info: SignInInfo | null
  readonly isSigning: boolean
  readonly isChangingReminder: boolean
}

/** The reward for signing in, and what the user can do next. */
export interface SignInReward {
  readonly item: SignDetailItem | null
  readonly info: SignInInfo
}

/** The daily sign-in, as long as its dialog is open. */
export class DailySignIn extends Notifier<SignInState> {
  readonly #loads

  constructor(private readonly dialog: AbortSignal) {
    super({ phase: 'loading', info: null, isSigning: false, isChangingReminder: false })
    this.#loads = latest(dialog)
  }

  async load(): Promise<void> {
    const signal = this.#loads.next()
    this.patch({ phase: 'loading' })
    try {
      const info = await api.getSignInInfo({ queryType: 'UserClick' }, { signal })
      if (!signal.aborted) this.patch({ phase: 'data', info })
    } catch (error) {
      if (signal.aborted) return
      this.patch({ phase: 'error' })
      tellFailure(error, '加载失败: ')
    }
  }

  /** Loads the sign-in anew while the old one stays in sight. */
  async refresh(): Promise<void> {
    if (!this.state.info) await this.load()
    else if (!this.state.isSigning) await this.#look()
  }

  /** Takes today's reward. Gives null after a failure, or when the dialog has been closed meanwhile. */
  async signIn(): Promise<SignInReward | null> {
    const { info: before, isSigning } = this.state
    if (!before || isSigning) return null
    this.patch({ isSigning: true })
    try {
      // Not aborted when the dialog closes, since the service may have signed the user in already.
      const info = await api.signIn({ dayIndex: before.nowDayIndex })
      void moments.signedIn.run()
      if (this.dialog.aborted) return null
      this.#loads.abort()
      this.patch({ phase: 'data', info })
      return { item: findTodaySignItem(before) ?? findTodaySignItem(info), info }
    } catch (error) {
      // The answer may have been lost, or another day may have begun.
      const info = await this.#look()
      if (info?.nowDaySigned && info.nowDayIndex === before.nowDayIndex) {
        void moments.signedIn.run()
        return { item: findTodaySignItem(before), info }
      }
      // Also to a user who has closed the dialog by now: they take the day for signed.
      tellFailure(error, '签到失败: ')
      return null
    } finally {
      this.patch({ isSigning: false })
    }
  }

  /** Turns the reminder on or off. `mayNotify` asks whether the phone allows reminders, and may ask the user. */
  async toggleReminder(mayNotify: () => Promise<boolean>): Promise<void> {
    if (!this.state.info || this.state.isChangingReminder) return
    const signRemind = !this.state.info.signRemind
    this.patch({ isChangingReminder: true })
    try {
      if (!(await mayNotify()) || this.dialog.aborted) return
      await api.setSignInRemind()
      const { info } = this.state
      if (info) this.patch({ info: { ...info, signRemind } })
    } catch (error) {
      tellFailure(error, '设置失败: ')
      await this.#look()
    } finally {
      this.patch({ isChangingReminder: false })
    }
  }

  /** Takes the service's present answer, without telling the user of a failure. */
  async #look(): Promise<SignInInfo | null> {
    const signal = this.#loads.next()
    const info = await api.getSignInInfo({ queryType: 'UserClick' }).catch(() => null)
    if (info && !signal.aborted) this.patch({ phase: 'data', info })
    return info
  }
}
