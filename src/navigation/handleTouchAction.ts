import { teenagerModeState } from '~/core/appState'
import { isWebAddress } from '~/core/isWebAddress'
import { type RecordOf, record, text } from '~/core/record'
import { isAbort } from '~/core/signals'
import { log } from '~/platform/log'
import { findTouchAction } from './touchActions'

/** An action that the service puts behind a text, button or banner: its name, and a value such as a person's id. */
export const TouchAction = record('TouchAction', {
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type TouchAction = RecordOf<typeof TouchAction>

/**
 * Runs an action that the service names. Returns at once and never fails. An unknown action does nothing, unless its
 * value is a web address, which is opened.
 */
export function handleTouchAction(touchType: string, touchValue?: string | null, title = ''): void {
  const type = touchType.trim()
  const value = touchValue?.trim() ?? ''
  // While the app is locked for children no action runs: it could open a dialog or sheet with something to buy, and the
  // guard checks only pages.
  if ((!type && !value) || teenagerModeState().state.enabled) return
  const effect = findTouchAction(type) ?? (isWebAddress(value) ? findTouchAction('Url') : undefined)
  const failed = (error: unknown) => isAbort(error) || log.error(`Action ${type} failed`, error)
  try {
    Promise.resolve(effect?.(value, title)).catch(failed)
  } catch (error) {
    failed(error)
  }
}
