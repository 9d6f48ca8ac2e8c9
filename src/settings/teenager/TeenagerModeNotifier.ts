import { type TeenagerPage, teenagerModeState } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { perUser } from '~/core/userScope'
import { hashPassword, isPassword } from './lockPassword'

const KEY = 'teenager_pw'

const stepBefore: Partial<Record<TeenagerPage, TeenagerPage>> = {
  enterPassword: 'teenagerPage',
  confirmPassword: 'setPassword',
  setPassword: 'teenagerPage',
}

/** Locks the app behind a password of the parents, and opens it again. The guard keeps every other page closed. */
export class TeenagerModeNotifier {
  /** The first entry, until the same has been entered again. */
  #pendingPassword = ''

  showStep(page: TeenagerPage): void {
    const mode = teenagerModeState()
    mode.set({ ...mode.state, page })
  }

  /** False where no step lies before this one. */
  stepBack(): boolean {
    const before = stepBefore[teenagerModeState().state.page]
    if (before) this.showStep(before)
    return before !== undefined
  }

  acceptFirstPassword(password: string): void {
    this.#pendingPassword = password
    this.showStep('confirmPassword')
  }

  /** Locks the app; false when it isn't the password entered before. */
  async confirmNewPassword(password: string): Promise<boolean> {
    if (password !== this.#pendingPassword) return false
    await KeyValueStore.current.write(KEY, await hashPassword(password))
    this.#pendingPassword = ''
    teenagerModeState().set({ enabled: true, page: 'teenagerPage' })
    // Calls and sounds go on without a page. The lock holds whether or not the service hears of their end.
    void moments.activitiesEnd.run()
    return true
  }

  /** Opens the app; false when it isn't the password. */
  async verifyAndClose(password: string): Promise<boolean> {
    if (!(await isPassword(password, KeyValueStore.current.readString(KEY) ?? ''))) return false
    await KeyValueStore.current.remove(KEY)
    teenagerModeState().set({ enabled: false, page: 'teenagerPage' })
    return true
  }
}

export const teenagerMode = perUser(() => new TeenagerModeNotifier())
