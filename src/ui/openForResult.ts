import type { ReactNode } from 'react'
import { type LayerOptions, openLayer } from './layers'

interface Content extends Pick<LayerOptions, 'outlivesPage'> {
  render: () => ReactNode
  /** Answers the phone's back key. */
  onBack: () => void
}

/**
 * Opens a modal layer that closes itself with a result; undefined when it is closed in another way. `build` gets the
 * function that closes it, and a signal that aborts when it closes, whoever does that.
 */
export function openForResult<R>(
  build: (close: (result?: R) => void, closed: AbortSignal) => Content,
  signal?: AbortSignal,
): Promise<R | undefined> {
  return new Promise((resolve) => {
    let result: R | undefined
    const closed = new AbortController()
    const close = (value?: R) => {
      if (!layer.open) return
      result = value
      layer.close()
    }
    const { render, ...options } = build(close, closed.signal)
    const onClosed = () => {
      closed.abort()
      resolve(result)
    }
    const layer = openLayer(render, { modal: true, ...options, signal, onClosed })
  })
}
