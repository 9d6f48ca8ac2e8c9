import type { ReactNode } from 'react'
import { pageStack } from '~/navigation/navigation'
import { type LayerHandle, openLayer } from '~/ui/layers'

interface Covered {
  /** The path of the call's page. */
  readonly page: string
  isOn(): boolean
  /** Draws the small window. */
  draw(): ReactNode
  /** Ends with the login. */
  readonly signal: AbortSignal
}

/**
 * While a call is on and another page lies over its own, whoever has opened it, a small window shows the call. The
 * function that it gives looks again: for when the call has changed.
 */
export function showWhileCovered({ page, isOn, draw, signal }: Covered): () => void {
  let window: LayerHandle | null = null
  const look = () => {
    const isWanted = isOn() && pageStack.top?.path !== page
    if (isWanted === (window !== null)) return
    window?.close()
    window = isWanted ? openLayer(draw, { level: 'float', signal }) : null
  }
  pageStack.subscribe(look, { signal })
  return look
}
