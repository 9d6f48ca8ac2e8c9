import { afterAll, beforeEach, expect, vi } from 'vitest'
import { WebSocket } from 'ws'
import 'fake-indexeddb/auto'
import type { FakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import type { Service } from '../../service/startService'
import { testService } from '../../service/testService'

/**
 * Starts the local service and the app for a file of tests: `const { service, app } = await
 * startWithService('13800000002')`. With a phone number each test finds that user logged in on the main page.
 */
export async function startWithService(mobile?: string) {
  const service = await testService()
  afterAll(() => void vi.unstubAllGlobals())
  const app = await startTheApp(service)
  if (mobile) beforeEach(() => enterApp(app, mobile))
  return { service, app }
}

/**
 * Starts the whole app without its views against the local service. A test imports parts of the app only afterwards:
 * `const { relationList } = await import('~/social/friends/RelationListNotifier')`. With the phone of an earlier start
 * the app finds the data that it has stored there.
 */
export async function startTheApp(service: Service, before?: FakePlatform) {
  // The service has loaded parts of the app, which have taken up another address.
  vi.resetModules()
  vi.stubGlobal('location', new URL(service.url))
  vi.stubGlobal('XMLHttpRequest', UploadRequest)
  const colours = new Map<string, string>()
  const style = { setProperty: (name: string, value: string) => void colours.set(name, value) }
  vi.stubGlobal('document', { documentElement: { style }, getElementById: () => null })

  const { installFakePlatform } = await import('~/platform/fake/FakePlatform')
  const { BrowserImEngine } = await import('~/platform/browser/im/BrowserImEngine')
  before?.im?.disconnect({ receivePush: false })
  const stored = [...(before?.boxes.disk ?? [])].map(([name, values]) => [name, Object.fromEntries(values)])
  const phone = installFakePlatform({ boxes: Object.fromEntries(stored) })
  phone.im = new BrowserImEngine({
    address: `${service.url}ws/im`,
    storeName: (userId) => `im.${userId}`,
    WebSocket: WebSocket as unknown as typeof globalThis.WebSocket,
  })

  const history = { state: null, pushState() {}, replaceState() {}, go() {}, back() {} }
  vi.stubGlobal('window', Object.assign(new EventTarget(), { history, location }))

  const { startApp } = await import('./start/startApp')
  const { startAfterConsent } = await import('./start/afterConsent')
  await startApp()
  await startAfterConsent()
  const [{ pageStack }, session, { logIn, loginWays }, { imStatus }, { layers }, { toastQueue }] =
    await Promise.all([
      import('~/navigation/navigation'),
      import('~/core/session'),
      import('~/account/login/logIn'),
      import('~/core/imStatus'),
      import('~/ui/layers'),
      import('~/ui/feedback/toast'),
    ])
  return { phone, pageStack, session, logIn, loginWays, imStatus, layers, toastQueue, colours }
}
export type TestApp = Awaited<ReturnType<typeof startTheApp>>

/** Logs somebody in, unless they are already, and goes to the main page. */
export async function enterApp(app: TestApp, mobile: string): Promise<void> {
  const { isLoggedInProvider } = app.session
  if (isLoggedInProvider.state) return
  await app.logIn(app.loginWays.mobile, { mobile, code: '1234' }, new AbortController().signal)
  // The main page opens at once, as after a real login: later another page may be open with which the app was started.
  app.pageStack.go('/')
  await soon(() => expect([isLoggedInProvider.state, app.imStatus.state]).toEqual([true, 'connected']))
}

/** A stand-in for the request with which the app uploads files, and which Node doesn't have. */
class UploadRequest {
  readonly upload = { onprogress() {} }
  readonly #headers: Record<string, string> = {}
  #target = { method: '', url: '' }
  status = 0
  onload() {}
  onerror() {}
  open(method: string, url: string) {
    this.#target = { method, url }
  }
  setRequestHeader(name: string, value: string) {
    this.#headers[name] = value
  }
  abort() {}
  async send(body: FormData | Blob) {
    const { method, url } = this.#target
    const answer = await fetch(url, { method, headers: this.#headers, body }).catch(() => null)
    this.status = answer?.status ?? 0
    if (answer) this.onload()
    else this.onerror()
  }
}
