import { log } from '~/platform/log'

/** The dialog that the service asks for with code 505. */
interface ServerDialog {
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

/** What the lower folders ask of those above them, whose views and pages they do not know. */
export interface Shell {
  toast(text: string): void
  hideLoading(): void
  serverDialog(dialog: ServerDialog): void
  /** Tells the user that what a button started has failed. */
  actionFailed(error: unknown): void
  /** The service no longer knows the current login session: the app runs its local logout. */
  sessionExpired(message: string): void
  /** The back button at the top of a page. */
  goBack(): void
}

export const shell: Shell = {
  toast: (text) => log(`⚠️ Toast 无法显示: overlay 不可用，message=${text}`),
  hideLoading() {},
  serverDialog() {},
  actionFailed: (error) => log.error('An action failed', error),
  sessionExpired() {},
  goBack() {},
}

/** The start puts in the functions that answer. */
export function connectShell(functions: Partial<Shell>): void {
  Object.assign(shell, functions)
}
