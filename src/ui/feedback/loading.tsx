import { Value } from '~/core/Notifier'
import { type LayerHandle, openLayer } from '../layers'
import { LoadingLayer } from './LoadingLayer'
import { LoadingOverlayView } from './LoadingOverlayView'

const text = new Value('')
let overlay: LayerHandle | null = null
let task: LayerHandle | null = null

/** Dims the screen and shows a spinner with the text; one that is already shown takes the new text. */
export function showLoadingOverlay(message: string): void {
  if (message.trim() === '') return
  text.set(message)
  if (!overlay?.open) {
    overlay?.remove()
    overlay = openLayer(() => <LoadingOverlayView text={text} />, { level: 'loading', modal: true })
  }
}

export function hideLoadingOverlay(): void {
  overlay?.close()
}

/** Runs a task under a veil that also holds back the back key. A second task does not add a second veil. */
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
  task = openLayer(() => <LoadingLayer text={message} />, { level: 'loading', modal: true, onBack: () => {} })
  return task
}

export function hideTaskLoadingOverlay(): void {
  task?.close()
}
