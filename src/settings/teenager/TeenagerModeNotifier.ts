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

/** Locks the app behind a password of the parents, and unlocks it. The route guard keeps all other pages closed. */
export class TeenagerModeNotifier {
  /** The password as first entered, until it has been entered a second time. */
  #pendingPassword = ''

  showStep(page: TeenagerPage): void {
    const mode = teenagerModeState()
    mode.set({ ...mode.state, page })
  }

  /** Goes back to the step before; false when there is none. */
  stepBack(): boolean {
    const before = stepBefore[teenagerModeState().state.page]
    if (before) this.showStep(before)
    return before !== undefined
  }

  acceptFirstPassword(password: string): void {
    this.#pendingPassword = password
    this.showStep('confirmPassword')
  }

  /** Locks the app; false when the password differs from the first entry. */
  async confirmNewPassword(password: string): Promise<boolean> {
    if (password !== this.#pendingPassword) return false
    await KeyValueStore.current.write(KEY, await hashPassword(password))
    this.#pendingPassword = ''
    teenagerModeState().set({ enabled: true, page: 'teenagerPage' })
    // Calls and sounds go on without a page, so they are ended. The lock doesn't wait for the service to hear of that.
    void moments.activitiesEnd.run()
    return true
  }

  /** Unlocks the app; false when the password is wrong. */
  async verifyAndClose(password: string): Promise<boolean> {
    if (!(await isPassword(password, KeyValueStore.current.readString(KEY) ?? ''))) return false
    await KeyValueStore.current.remove(KEY)
    teenagerModeState().set({ enabled: false, page: 'teenagerPage' })
    return true
  }
}

export const teenagerMode = perUser(() => new TeenagerModeNotifier())
