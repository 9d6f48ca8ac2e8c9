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
/** The overlay of each page's task, by the page's signal. */
const tasks = new WeakMap<AbortSignal, LayerHandle>()

/**
 * Dims the page with this signal and shows a spinner with the text. If a spinner is already shown, it takes the new text.
 */
export function showLoadingOverlay(text: string, page: AbortSignal, onCancel?: () => void): void {
  if (text.trim() === '') return
  shown.set({ text, onCancel })
  if (overlay?.open) return
  overlay?.remove()
  overlay = openLayer(() => <LoadingOverlayView overlay={shown} />, {
    modal: true,
    onBack: () => shown.state.onCancel?.(),
    signal: page,
  })
}

export function hideLoadingOverlay(): void {
  overlay?.close()
}

/**
 * Runs a task under a veil that also holds back the back key. The veil lies over the page with this signal alone: a call
 * on top can be used. A second task doesn't add another veil.
 */
export async function runWithLoadingDialog<T>(
  message: string,
  work: () => Promise<T>,
  page: AbortSignal,
): Promise<T> {
  const own = showTaskLoadingOverlay(message, page)
  try {
    return await work()
  } finally {
    own?.close()
  }
}

/** Shows the overlay of a task; gives null when the page has one already. */
export function showTaskLoadingOverlay(message: string, page: AbortSignal): LayerHandle | null {
  if (tasks.get(page)?.open) return null
  const task = openLayer(() => <LoadingLayer text={message} />, {
    modal: true,
    onBack: () => {},
    signal: page,
  })
  tasks.set(page, task)
  return task
}
