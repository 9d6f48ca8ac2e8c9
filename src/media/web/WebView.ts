import { isWebAddress } from '~/core/isWebAddress'
import { isJsonMap } from '~/core/json'
import { Notifier } from '~/core/Notifier'
import { showsApp } from '~/core/showsApp'
import { latest, sleep, unawaited } from '~/core/signals'
import { isTrustedOrigin, isTrustedPage, originOf } from '~/core/trustedOrigins'
import { log } from '~/platform/log'
import type { H5Action } from './H5Action'
import { JsBridge } from './JsBridge'

/** So soon after it has loaded, or after the one before has gone, a page of the service has told of itself. */
const INTRODUCTION_MS = 500

/** The word by which a page asks for the bridge, and the mark that a page has it. */
const BRIDGE = '__mirvaneStandardBridge__'

export interface OwnPage {
  readonly title: string
  readonly address: string
}

export interface WebViewState {
  /** "blocked" is an address that the browser does not show inside the app. */
  readonly phase: 'loading' | 'shown' | 'failed' | 'blocked'
  /** What a page of the service tells of itself. Null while any other page may stand in the frame. */
  readonly page: OwnPage | null
  /** What the system's browser can show instead. */
  readonly address: string
  /** Each try has a frame of its own. */
  readonly attempt: number
}

/** Whether a page of somebody else may be in sight. One that never ends loading can be seen all the same. */
export const showsForeignPage = ({ url, state: { phase, page } }: Pick<WebView, 'url' | 'state'>): boolean =>
  page === null && (phase === 'shown' || (phase === 'loading' && !isTrustedPage(url)))

type BridgedWindow = Window & { android?: unknown; [BRIDGE]?: boolean }

/**
 * One frame with web pages, and their way to the app. A page sends `__mirvaneStandardBridge__` to its parent; one of a
 * trusted origin gets the same word back with a message port, on which it
 *
 * - tells of itself as soon as it has the port: `{ title, address }`,
 * - calls: `{ id, handler, args }`, answered by `{ id, ok, data }` or `{ id, ok, error }`,
 * - says that it goes: `{ leaving: true }`, and hears `{ reload: true }`.
 */
export class WebView extends Notifier<WebViewState> {
  readonly #bridge: JsBridge
  readonly #onAction: (action: H5Action) => void
  #frame: HTMLIFrameElement | null = null
  #port: MessagePort | null = null
  #leaving: ReturnType<typeof setTimeout> | undefined
  /** The browser has refused the page that it now reports as loaded. */
  #refused = false

  constructor(
    readonly url: string,
    onAction: (action: H5Action) => void,
  ) {
    super({ phase: isWebAddress(url) ? 'loading' : 'blocked', page: null, address: url, attempt: 0 })
    this.#bridge = new JsBridge(onAction)
    this.#onAction = onAction
  }

  /** Serves the pages of a frame until the function it gives is called. */
  attach(frame: HTMLIFrameElement): () => void {
    const ends = new AbortController()
    const { signal } = ends
    this.#frame = frame
    this.#lendPrompt()
    window.addEventListener('message', (event) => this.#greet(event), { signal })
    document.addEventListener('securitypolicyviolation', (event) => this.#violated(event), { signal })
    const loads = latest(signal)
    const failed = (error: unknown) => log.error('A web page cannot be joined', error)
    frame.addEventListener('load', () => unawaited(this.#loaded(loads.next()), failed), { signal })
    return () => {
      ends.abort()
      clearTimeout(this.#leaving)
      this.#port?.close()
      this.#port = null
      this.#frame = null
    }
  }

  /** Loads the page anew that stands in the frame. */
  reload(): void {
    const own = this.#ownWindow()
    if (own) own.location.reload()
    else this.#port?.postMessage({ reload: true })
  }

  /** Begins again with the first page. */
  retry(): void {
    this.publish({ phase: 'loading', page: null, address: this.url, attempt: this.state.attempt + 1 })
  }

  /** Only the page in the frame itself counts, none that it holds or has opened; and only its real origin. */
  #greet({ data, source, origin }: MessageEvent): void {
    const page = this.#frame?.contentWindow
    if (data !== BRIDGE || !page || source !== page || !isTrustedOrigin(origin)) return
    this.#port?.close()
    const { port1, port2 } = new MessageChannel()
    this.#port = port1
    port1.onmessage = (event) => this.#hear(port1, origin, event.data)
    // Newer browsers tell of a page that has gone without a word.
    port1.addEventListener('close', () => this.#lose(port1))
    // Another page that has come in between does not get it.
    page.postMessage(BRIDGE, origin, [port2])
  }

  #hear(port: MessagePort, origin: string, message: unknown): void {
    if (!isJsonMap(message)) return
    const { id, handler, args, title, address, leaving } = message
    if (id !== undefined) {
      port.postMessage({ id, ...this.#bridge.answer(origin, handler, Array.isArray(args) ? args : []) })
    } else if (leaving) this.#lose(port)
    else if (
      port === this.#port &&
      typeof title === 'string' &&
      typeof address === 'string' &&
      isTrustedOrigin(origin)
    ) {
      this.#arrive({ title, address })
    }
  }

  /** The page that had the port is going. */
  #lose(port: MessagePort): void {
    if (port !== this.#port) return
    port.close()
    this.#port = null
    this.#leave()
  }

  #arrive(page: OwnPage | null): void {
    clearTimeout(this.#leaving)
    this.patch({ phase: 'shown', page })
  }

  /** The bar above does not flicker between two pages of the service. */
  #leave(): void {
    clearTimeout(this.#leaving)
    this.#leaving = setTimeout(() => this.patch({ page: null }), INTRODUCTION_MS)
  }

  async #loaded(signal: AbortSignal): Promise<void> {
    const refused = this.#refused
    this.#refused = false
    if (refused) return
    this.#lendPrompt()
    const own = this.#ownWindow()
    if (own) {
      // A link to the app leads back to it; within itself it does not start.
      if (showsApp(own)) return this.#onAction({ action: 'close', param: null })
      const [answer] = own.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
      if (answer && answer.responseStatus >= 400) return this.patch({ phase: 'failed' })
      own.addEventListener('pagehide', () => this.#leave(), { signal })
      this.#arrive({ title: own.document.title, address: own.location.href })
      return
    }
    await sleep(INTRODUCTION_MS, signal)
    if (this.#port && this.state.page) return
    const isThere = this.state.phase !== 'loading' || (await isReachable(this.url, signal))
    signal.throwIfAborted()
    if (isThere) this.#arrive(null)
    else this.patch({ phase: 'failed' })
  }

  #violated({ effectiveDirective, blockedURI }: SecurityPolicyViolationEvent): void {
    if (effectiveDirective !== 'frame-src') return
    this.#refused = true
    const isFirst = originOf(blockedURI) === originOf(this.url)
    this.patch({ phase: 'blocked', page: null, address: isFirst ? this.url : blockedURI })
  }

  /** The window of a trusted page that the browser lets the app touch: one of the app's own origin. */
  #ownWindow(): BridgedWindow | null {
    try {
      const page = this.#frame?.contentWindow
      return page && isTrustedOrigin(page.origin) ? page : null
    } catch {
      return null
    }
  }

  /** Pages of the app's own origin may ask by `prompt` and have the answer at once. */
  #lendPrompt(): void {
    const page = this.#ownWindow()
    if (!page || page[BRIDGE]) return
    const prompt = page.prompt.bind(page)
    page.prompt = (message, standard) =>
      this.#bridge.handlePrompt(page.origin, message) ?? prompt(message, standard)
    delete page.android
    page[BRIDGE] = true
  }
}

/** A frame does not tell when its page cannot be had: it shows the browser's own error page. */
function isReachable(url: string, signal: AbortSignal): Promise<boolean> {
  return fetch(url, { method: 'HEAD', mode: 'no-cors', credentials: 'omit', signal }).then(
    ({ ok, type }) => ok || type === 'opaque',
    () => false,
  )
}
