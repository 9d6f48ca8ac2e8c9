import { log } from '~/platform/log'

/** The dialog that the service asks for with code 505. */
interface ServerDialog {
  readonly title: string
  readonly content: string
  readonly picture: string | null
  readonly confirmText: string
  /** The words on the cancel button; null for a dialog without one. */
  readonly cancelText: string | null
  readonly dismissible: boolean
  /** The touch action of the confirm button. */
  readonly touchType: string
  readonly touchValue: string
}

/**
 * Functions that lower folders call, and that the folders above them provide: messages to the user, going back, the end
 * of the session.
 */
export interface Shell {
  toast(text: string): void
  serverDialog(dialog: ServerDialog): void
  /** Tells the user why what they have asked for has failed. */
  actionFailed(error: unknown): void
  /** Logs the user out on this device, since the service no longer knows the login session. */
  sessionExpired(message: string): void
  /** Does what the back button at the top of a page does. */
  goBack(): void
}

export const shell: Shell = {
  toast: (text) => log(`⚠️ Toast 无法显示: overlay 不可用，message=${text}`),
  serverDialog() {},
  actionFailed: (error) => log.error('An action failed', error),
  sessionExpired() {},
  goBack() {},
}

/** Puts in the functions that answer; called at the app's start. */
export function connectShell(functions: Partial<Shell>): void {
  Object.assign(shell, functions)
}
