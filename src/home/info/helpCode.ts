import { KeyValueStore } from '~/core/KeyValueStore'

/** The user can forbid the app to read the clipboard. */
export const isClipboardCheckEnabled = (): boolean =>
  KeyValueStore.current.readBool('check_clipboard_enable') ?? true

/** A text with the code of an invitation in it. Nothing else from the clipboard is used, logged or kept. */
export const helpCodePattern = /^[\s\S]*#[a-zA-Z0-9]+#[\s\S]*$/
