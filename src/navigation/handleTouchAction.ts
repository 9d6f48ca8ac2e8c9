import { teenagerModeState } from '~/core/appState'
import { isWebAddress } from '~/core/isWebAddress'
import { type RecordOf, record, text } from '~/core/record'
import { isAbort } from '~/core/signals'
import { log } from '~/platform/log'
import { findTouchAction } from './touchActions'

/** What a server text, button or banner leads to: the name of an effect, and what it is about. */
export const TouchAction = record('TouchAction', {
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type TouchAction = RecordOf<typeof TouchAction>

/**
 * Runs an action that the server names. Returns at once and never fails: what it does not know it ignores,
 * but for a web address, which it opens.
 */
export function handleTouchAction(touchType: string, touchValue?: string | null, title = ''): void {
  const type = touchType.trim()
  const value = touchValue?.trim() ?? ''
  // The guard of the pages does not see dialogs and sheets, in which a child could pay.
  if ((!type && !value) || teenagerModeState().state.enabled) return
  const effect = findTouchAction(type) ?? (isWebAddress(value) ? findTouchAction('Url') : undefined)
  const failed = (error: unknown) => isAbort(error) || log.error(`Action ${type} failed`, error)
  try {
    Promise.resolve(effect?.(value, title)).catch(failed)
  } catch (error) {
    failed(error)
  }
}
