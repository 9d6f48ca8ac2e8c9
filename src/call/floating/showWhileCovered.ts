import type { ReactNode } from 'react'
import { pageStack } from '~/navigation/navigation'
import { type LayerHandle, openLayer } from '~/ui/layers'

interface Covered {
  /** The path of the call's page. */
  readonly page: string
  isOn(): boolean
  /** Draws the call's small window. */
  draw(): ReactNode
  /** Ends the call, since nobody could do so without its window. */
  hangUp(): void
  /** Aborts when the login ends. */
  readonly signal: AbortSignal
}

/**
 * Shows a small window for a call while another page lies over the call's own, above the dialogs that are open there.
 * Returns a function to run when the call has changed, which shows or closes the window.
 */
export function showWhileCovered({ page, isOn, draw, hangUp, signal }: Covered): () => void {
  let window: LayerHandle | null = null
  const look = () => {
    const isWanted = isOn() && pageStack.top?.path !== page
    if (isWanted === (window !== null)) return
    window?.close()
    window = isWanted ? openLayer(draw, { level: 'window', signal, onFailed: hangUp }) : null
  }
  pageStack.subscribe(look, { signal })
  return look
}
