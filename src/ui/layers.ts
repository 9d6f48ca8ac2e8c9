import type { ReactNode } from 'react'
import { Notifier } from '~/core/Notifier'
import { showToast } from './feedback/toast'

/**
 * What a layer is: something that floats below all dialogs, such as a notice; a dialog, sheet or loading overlay; a
 * call's small window; or something above them all, such as a ringing call.
 */
type LayerLevel = 'float' | 'dialog' | 'window' | 'alarm'

export interface LayerOptions {
  level?: LayerLevel
  /** Whether everything below can be neither touched nor focused. */
  modal?: boolean
  /** Answers the phone's back key. A layer without it leaves the key to the layers and pages below. */
  onBack?: () => void
  /**
   * Does what the user would do to be rid of the layer, before it closes because its view has failed; `onBack` by
   * default.
   */
  onFailed?: () => void
  /** Called once when the layer closes, whoever closes it. */
  onClosed?: () => void
  /** Closes the layer when it aborts. With a page's own signal a dialog belongs to that page. */
  signal?: AbortSignal
  /** Whether a dialog stays when its page closes by itself, since it tells of something else. */
  outlivesPage?: boolean
}

export interface LayerHandle {
  readonly open: boolean
  close(): void
  /** Closes the layer without the exit animation, or cuts the animation short. */
  remove(): void
}

export interface Layer extends Omit<LayerOptions, 'signal'> {
  readonly id: number
  readonly level: LayerLevel
  readonly render: () => ReactNode
  /** The key of the page to which the layer belongs; null when it belongs to all pages. */
  readonly page: string | null
  /** Whether the layer is fading away: it is still drawn, but takes no taps and keys. */
  readonly leaving: boolean
  readonly focusBefore: Element | null
}

interface LayersState {
  readonly layers: readonly Layer[]
  readonly page: string | null
}

/** The longest exit animation of a layer. */
const LEAVE_MS = 200
/** The heights of the levels. Nothing hides a call's window: below a long upload nobody could hang up. */
const heights: Readonly<Record<LayerLevel, number>> = { float: 0, dialog: 1, window: 2, alarm: 3 }

/**
 * All layers above the pages. A layer closes by its own handle, never as "whatever is on top". Dialogs belong to the
 * page that has opened them: a page pushed above covers them too, and they close with their own page.
 */
class Layers extends Notifier<LayersState> {
  #lastId = 0
  readonly #pages = new WeakMap<AbortSignal, string>()
  #visit = new AbortController()

  constructor() {
    super({ layers: [], page: null })
  }

  /**
   * Aborts when the user goes on to another page, or takes a call. Whoever asks for something before it opens takes this
   * signal first: what comes later opens neither there nor when the user is back.
   */
  get here(): AbortSignal {
    return this.#visit.signal
  }

  /** All layers, the lowest first, with those of covered pages: they stay alive, as their pages do. */
  all(): Layer[] {
    return [...this.state.layers].sort((a, b) => heights[a.level] - heights[b.level] || a.id - b.id)
  }

  /** The layers in sight, the lowest first. */
  shown(): Layer[] {
    return this.all().filter(({ page }) => page === null || page === this.state.page)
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
    this.#change(layer, { leaving: true })
    setTimeout(() => this.#drop(id), LEAVE_MS)
    layer.onClosed?.()
  }

  /** Closes a layer whose view has failed, as if the user had dismissed it, and tells the user. */
  fail(id: number): void {
    const layer = this.state.layers.find((one) => one.id === id)
    if (!layer || layer.leaving) return
    showToast('出了点问题，请稍后重试')
    try {
      const dismiss = layer.onFailed ?? layer.onBack
      dismiss?.()
    } finally {
      this.close(id)
    }
  }

  #drop(id: number): void {
    const layers = this.state.layers.filter((layer) => layer.id !== id)
    if (layers.length < this.state.layers.length) this.patch({ layers })
  }

  /**
   * The page of a signal, or else the page on top. If the signal's page is covered, the dialog waits until the user is
   * back there.
   */
  #pageOf(signal: AbortSignal | undefined): string | null {
    return (signal && this.#pages.get(signal)) ?? this.state.page
  }

  /**
   * Takes the page on top and its signal from the page stack, so that dialogs stay with the page that has opened them.
   */
  setPage(page: string | null, signal?: AbortSignal): void {
    if (page && signal) this.#pages.set(signal, page)
    if (page === this.state.page) return
    this.#visit.abort()
    this.#visit = new AbortController()
    // What was still fading away would do so again, and take the focus, when the user is back at once.
    this.patch({ page, layers: this.state.layers.filter((layer) => layer.page === null || !layer.leaving) })
  }

  /** Closes the dialogs of a page that has been closed. Those that outlive it go on above the page `below` it. */
  closePage(page: string, below = this.state.page): void {
    for (const layer of this.state.layers) {
      if (layer.page !== page) continue
      if (layer.outlivesPage) this.#change(layer, { page: below })
      else this.close(layer.id)
    }
  }

  #change(layer: Layer, change: Partial<Layer>): void {
    this.patch({ layers: this.state.layers.map((one) => (one === layer ? { ...one, ...change } : one)) })
  }
}

export const layers = new Layers()

/** Shows a view above the pages until its handle closes it. */
export function openLayer(render: () => ReactNode, options: LayerOptions = {}): LayerHandle {
  return layers.open(render, options)
}

/** Gives the back key to the topmost layer that answers it; false when there is none, so that the pages get the key. */
export function closeTopLayer(): boolean {
  const top = layers.shown().findLast((layer) => layer.onBack && !layer.leaving)
  top?.onBack?.()
  return top !== undefined
}
