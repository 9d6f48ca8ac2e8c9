import type { ReactNode } from 'react'
import { Notifier } from '~/core/Notifier'

/** From the bottom to the top: floating windows, dialogs and sheets, loading overlays. */
type LayerLevel = 'float' | 'dialog' | 'loading'

export interface LayerOptions {
  level?: LayerLevel
  /** What lies below can be neither touched nor focused. */
  modal?: boolean
  /** The phone's back key. A layer without it leaves the key to what lies below. */
  onBack?: () => void
  /** Runs once, whoever closes the layer. */
  onClosed?: () => void
  /** The layer closes when the signal aborts. With a page's own signal a dialog belongs to that page. */
  signal?: AbortSignal
}

export interface LayerHandle {
  readonly open: boolean
  close(): void
  /** Closes without the exit animation, or cuts it short. */
  remove(): void
}

export interface Layer extends Omit<LayerOptions, 'signal'> {
  readonly id: number
  readonly level: LayerLevel
  readonly render: () => ReactNode
  /** The page that the layer belongs to; null belongs to all. */
  readonly page: string | null
  /** Fading away: drawn, but no longer there for touch and keys. */
  readonly leaving: boolean
  readonly focusBefore: Element | null
}

interface LayersState {
  readonly layers: readonly Layer[]
  readonly page: string | null
}

/** The longest exit animation of a layer. */
const LEAVE_MS = 200
const order: readonly LayerLevel[] = ['float', 'dialog', 'loading']

/**
 * Everything above the pages. A layer closes by its own handle, never as "whatever is on top". Dialogs
 * belong to the page that has opened them: a page pushed above covers them too, and they go with theirs.
 */
class Layers extends Notifier<LayersState> {
  #lastId = 0
  readonly #pages = new WeakMap<AbortSignal, string>()

  constructor() {
    super({ layers: [], page: null })
  }

  /** The layers to draw, lowest first. */
  shown(): Layer[] {
    const { layers, page } = this.state
    return layers
      .filter((layer) => layer.page === null || layer.page === page)
      .sort((a, b) => order.indexOf(a.level) - order.indexOf(b.level) || a.id - b.id)
  }

  open(render: () => ReactNode, { signal, ...options }: LayerOptions): LayerHandle {
    const id = ++this.#lastId
    const level = options.level ?? 'dialog'
    const isOpen = () => this.state.layers.some((layer) => layer.id === id && !layer.leaving)
    const close = () => this.close(id)
    const remove = () => {
      close()
      this.#drop(id)
    }
    if (signal?.aborted) {
      options.onClosed?.()
      return { open: false, close, remove }
    }
    signal?.addEventListener('abort', close, { once: true })
    const layer: Layer = {
      ...options,
      onClosed: () => {
        signal?.removeEventListener('abort', close)
        options.onClosed?.()
      },
      id,
      level,
      render,
      page: level === 'dialog' ? this.#pageOf(signal) : null,
      leaving: false,
      focusBefore: typeof document === 'undefined' ? null : document.activeElement,
    }
    this.patch({ layers: [...this.state.layers, layer] })
    return {
      get open() {
        return isOpen()
      },
      close,
      remove,
    }
  }

  close(id: number): void {
    const layer = this.state.layers.find((one) => one.id === id)
    if (!layer || layer.leaving) return
    this.patch({ layers: this.state.layers.map((one) => (one === layer ? { ...one, leaving: true } : one)) })
    setTimeout(() => this.#drop(id), LEAVE_MS)
    layer.onClosed?.()
  }

  #drop(id: number): void {
    const layers = this.state.layers.filter((layer) => layer.id !== id)
    if (layers.length < this.state.layers.length) this.patch({ layers })
  }

  /** The page that has asked may be covered by now: its dialog then waits until the user is back there. */
  #pageOf(signal: AbortSignal | undefined): string | null {
    return (signal && this.#pages.get(signal)) ?? this.state.page
  }

  setPage(page: string | null, signal?: AbortSignal): void {
    if (page && signal) this.#pages.set(signal, page)
    if (page !== this.state.page) this.patch({ page })
  }

  closePage(page: string): void {
    for (const layer of this.state.layers) if (layer.page === page) this.close(layer.id)
  }
}

export const layers = new Layers()

/** Shows a view above the pages until its handle closes it. */
export function openLayer(render: () => ReactNode, options: LayerOptions = {}): LayerHandle {
  return layers.open(render, options)
}

/** The phone's back key: gives it to the topmost layer that wants it. False leaves it to the pages. */
export function closeTopLayer(): boolean {
  const top = layers.shown().findLast((layer) => layer.onBack && !layer.leaving)
  top?.onBack?.()
  return top !== undefined
}

/** The page stack tells which page is on top, and its signal, so that dialogs stay with the page that opened them. */
export function setLayerPage(page: string | null, signal?: AbortSignal): void {
  layers.setPage(page, signal)
}

/** The page has been closed, and its dialogs with it. */
export function closeLayersOfPage(page: string): void {
  layers.closePage(page)
}
