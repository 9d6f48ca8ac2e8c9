import { isWebAddress } from '~/core/isWebAddress'
import { isJsonMap } from '~/core/json'
import { Notifier } from '~/core/Notifier'
import { showsApp } from '~/core/showsApp'
import { type Latest, latest, sleep, unawaited } from '~/core/signals'
import { isTrustedOrigin, originOf } from '~/core/trustedOrigins'
import { log } from '~/platform/log'
import { comesFrom, countMessages } from './frameMessages'
import type { H5Action } from './H5Action'
import { isReachable } from './isReachable'
import { JsBridge } from './JsBridge'
import { BRIDGE, lendPrompt } from './lendPrompt'
import { ownWindowOf } from './ownWindowOf'
import type { OwnPage, WebViewState } from './WebViewState'

/** How long after its load a page of the service may take to tell its title. */
const INTRODUCTION_MS = 500
/**
 * The same for one that has asked for the bridge, since the scripts of such a page keep a slow phone busy; and how long
 * one may take after the page before has left, since it has to fetch the bridge first.
 */
const BUSY_MS = 3000
/** How long after the refusal of a page the browser of a slow phone may report the load of its own error page. */
const ERROR_PAGE_MS = 700

/** The views whose frames are in the document, the newest last: it lies over the others. */
const attached: WebView[] = []

/**
 * A frame with web pages, and their connection to the app. A page sends `__mirvaneStandardBridge__` to its parent. A
 * page of a trusted origin gets the same word back with a message port, on which it
 *
 * - tells its title and address as soon as it has the port: `{ title, address }`,
 * - calls the app: `{ id, handler, args }`, answered by `{ id, ok, data }` or `{ id, ok, error }`,
 * - says that it leaves: `{ leaving: true }`, and is asked to reload: `{ reload: true }`.
 */
export class WebView extends Notifier<WebViewState> {
  readonly #bridge: JsBridge
  #frame: HTMLIFrameElement | null = null
  #port: MessagePort | null = null
  /** Whether a page has asked for the bridge since the last load. */
  #greeted = false
  #hasLoaded = false
  #isTooMuch = countMessages()
  #leaving: ReturnType<typeof setTimeout> | undefined
  #refusedAt = Number.NEGATIVE_INFINITY

  constructor(
    readonly url: string,
    private readonly onAction: (action: H5Action) => void,
  ) {
    const phase = isWebAddress(url) ? 'loading' : 'blocked'
    super({ phase, page: null, moved: false, address: url, attempt: 0 })
    this.#bridge = new JsBridge(onAction)
  }

  /** Serves the pages of a frame. Gives a function that ends this. */
  attach(frame: HTMLIFrameElement): () => void {
    const ends = new AbortController()
    const { signal } = ends
    this.#frame = frame
    this.#greeted = false
    this.#hasLoaded = false
    this.#isTooMuch = countMessages()
    lendPrompt(ownWindowOf(frame), this.#bridge)
    window.addEventListener('message', (event) => this.#receive(event), { signal })
    attached.push(this)
    const loads = latest(signal)
    document.addEventListener('securitypolicyviolation', (event) => this.#violated(event, loads), { signal })
    const failed = (error: unknown) => log.error('A web page cannot be joined', error)
    frame.addEventListener('load', () => unawaited(this.#loaded(loads.next()), failed), { signal })
    return () => {
      ends.abort()
      attached.splice(attached.indexOf(this), 1)
      clearTimeout(this.#leaving)
      this.#dropPort()
      this.#frame = null
    }
  }

  /** Reloads the page that is in the frame now. */
  reload(): void {
    const own = ownWindowOf(this.#frame)
    if (own) own.location.reload()
    else this.#port?.postMessage({ reload: true })
  }

  /** Starts again with the first page. */
  retry(): void {
    const attempt = this.state.attempt + 1
    this.publish({ phase: 'loading', page: null, moved: false, address: this.url, attempt })
  }

  #receive(event: MessageEvent): void {
    const page = this.#frame?.contentWindow
    if (!page || !comesFrom(page, event.source)) return
    if (this.#isTooMuch()) this.#stop()
    // Only the page in the frame itself gets the bridge, not pages that it holds or opens. Only the real origin counts.
    else if (event.source === page && isTrustedOrigin(event.origin) && event.data === BRIDGE)
      this.#greet(page, event.origin)
  }

  #stop(): void {
    this.#dropPort()
    this.patch({ phase: 'stopped', page: null })
  }

  #dropPort(): void {
    this.#port?.close()
    this.#port = null
  }

  #greet(page: Window, origin: string): void {
    this.#greeted = true
    this.#dropPort()
    const { port1, port2 } = new MessageChannel()
    this.#port = port1
    port1.onmessage = (event) => this.#hear(port1, origin, event.data)
    // Newer browsers close the port of a page that leaves without telling so.
    port1.addEventListener('close', () => this.#lose(port1))
    // The origin is named, so that another page which has come in between doesn't get the port.
    page.postMessage(BRIDGE, origin, [port2])
  }

  #hear(port: MessagePort, origin: string, message: unknown): void {
    if (this.#isTooMuch()) {
      this.#stop()
      return
    }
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

  /** Called when the page with this port leaves. */
  #lose(port: MessagePort): void {
    if (port !== this.#port) return
    this.#greeted = false
    this.#dropPort()
    this.#leave()
  }

  #arrive(page: OwnPage | null): void {
    clearTimeout(this.#leaving)
    this.patch({ phase: 'shown', page })
  }

  /** Forgets the page after a moment, so that the bar above doesn't flicker between two pages of the service. */
  #leave(): void {
    clearTimeout(this.#leaving)
    this.#leaving = setTimeout(() => this.patch({ page: null }), BUSY_MS)
  }

  async #loaded(signal: AbortSignal): Promise<void> {
    const [greeted, moved, port] = [this.#greeted, this.#hasLoaded, this.#port]
    this.#greeted = false
    this.#hasLoaded = true
    if (performance.now() - this.#refusedAt < ERROR_PAGE_MS) return
    if (moved) this.patch({ moved })
    const own = ownWindowOf(this.#frame)
    lendPrompt(own, this.#bridge)
    if (own) {
      // A link to the app itself closes the web page, since the app can't run inside itself.
      if (showsApp(own)) return this.onAction({ action: 'close', param: null })
      const [answer] = own.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
      if (answer && answer.responseStatus >= 400) return this.patch({ phase: 'failed' })
      own.addEventListener('pagehide', () => this.#leave(), { signal })
      return this.#arrive({ title: own.document.title, address: own.location.href })
    }
    if (await this.#isOwnPage(greeted, signal)) return
    // A page that has asked for its port tells its title later, if the phone is slow.
    if (!greeted && port === this.#port) this.#dropPort()
    const isThere = this.state.phase !== 'loading' || (await isReachable(this.url, signal))
    signal.throwIfAborted()
    if (isThere) this.#arrive(null)
    else this.patch({ phase: 'failed' })
  }

  /**
   * Whether the loaded page belongs to the service. An open port doesn't prove this, as the page before may have left
   * it behind. So the page must have asked for the bridge since the last load, or tell its title now. One that has asked
   * may have left meanwhile: `#leave` then forgets it.
   */
  async #isOwnPage(greeted: boolean, signal: AbortSignal): Promise<boolean> {
    const before = this.state.page
    await sleep(greeted ? BUSY_MS : INTRODUCTION_MS, signal)
    if (!greeted) this.#greeted = false
    const { page } = this.state
    return page !== null && (greeted || (this.#port !== null && page !== before))
  }

  /** Called when the browser has refused a page, in whichever frame: that of the newest view, most likely. */
  #violated({ effectiveDirective, blockedURI }: SecurityPolicyViolationEvent, loads: Latest): void {
    if (effectiveDirective !== 'frame-src' || attached.at(-1) !== this) return
    loads.abort()
    this.#refusedAt = performance.now()
    const isFirst = originOf(blockedURI) === originOf(this.url)
    this.patch({ phase: 'blocked', page: null, address: isFirst ? this.url : blockedURI })
  }
}
