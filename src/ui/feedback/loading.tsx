import { Value } from '~/core/Notifier'
import { type LayerHandle, openLayer } from '../layers'
import { LoadingLayer } from './LoadingLayer'
import { LoadingOverlayView } from './LoadingOverlayView'

export interface LoadingOverlay {
  readonly text: string
  /** Called when the user ends the wait, with a button or the back key. Without it there is no way to do so. */
  readonly onCancel?: () => void
}
const shown = new Value<LoadingOverlay>({ text: '' })
let overlay: LayerHandle | null = null
let task: LayerHandle | null = null

/** Dims the screen and shows a spinner with the text. If a spinner is already shown, it takes the new text. */
export function showLoadingOverlay(text: string, onCancel?: () => void): void {
  if (text.trim() === '') return
  shown.set({ text, onCancel })
  if (overlay?.open) return
  overlay?.remove()
  overlay = openLayer(() => <LoadingOverlayView overlay={shown} />, {
    modal: true,
    onBack: () => shown.state.onCancel?.(),
  })
}

export function hideLoadingOverlay(): void {
  overlay?.close()
}

/** Runs a task under a veil that also holds back the back key. A second task doesn't add another veil. */
export async function runWithLoadingDialog<T>(message: string, work: () => Promise<T>): Promise<T> {
  const own = showTaskLoadingOverlay(message)
  try {
    return await work()
  } finally {
    own?.close()
  }
}

/** Shows the overlay of a task; gives null when one is already shown. */
export function showTaskLoadingOverlay(message: string): LayerHandle | null {
  if (task?.open) return null
  task = openLayer(() => <LoadingLayer text={message} />, { modal: true, onBack: () => {} })
  return task
}
