import { log } from '~/platform/log'

/** The dialog that the service asks for with code 505. */
export interface ServerDialog {
  readonly title: string
  readonly content: string
  readonly picture: string | null
  readonly confirmText: string
  /** None: the dialog has no cancel button. */
  readonly cancelText: string | null
  readonly dismissible: boolean
  /** The touch action of the confirm button. */
  readonly touchType: string
  readonly touchValue: string
}

export interface Feedback {
  toast(text: string): void
  hideLoading(): void
  serverDialog(dialog: ServerDialog): void
  /** The service no longer knows the current login session: the app runs its local logout. */
  sessionExpired(message: string): void
}

/** What requests have to tell the user. No view is known here: the app puts its own functions in at start. */
export const feedback: Feedback = {
  toast: (text) => log(`⚠️ Toast 无法显示: overlay 不可用，message=${text}`),
  hideLoading() {},
  serverDialog() {},
  sessionExpired() {},
}

export function registerFeedback(functions: Partial<Feedback>): void {
  Object.assign(feedback, functions)
}
