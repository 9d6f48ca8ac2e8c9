import type { Watchable } from '~/core/Notifier'
import { type LayerHandle, openLayer } from '../layers'
import { LoadingLayer } from './LoadingLayer'
import { LoadingOverlayView } from './LoadingOverlayView'

export interface LoadingOverlay {
  readonly text: string
  /** Called when the user ends the wait, with a button or the back key. Without it there is no way to do so. */
  readonly onCancel?: () => void
}
/** The overlay of each page's task, by the page's signal. */
const tasks = new WeakMap<AbortSignal, LayerHandle>()

/** Dims the page with this signal and shows a spinner with a text, which may change, until the handle closes it. */
export function showLoadingOverlay(shown: Watchable<LoadingOverlay>, page: AbortSignal): LayerHandle {
  return openLayer(() => <LoadingOverlayView overlay={shown} />, {
    modal: true,
    onBack: () => shown.state.onCancel?.(),
    signal: page,
  })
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
