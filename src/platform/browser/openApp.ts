import type { BrowserLifecycle } from './BrowserLifecycle'
import { numberOfPhone } from './channels/numberOfPhone'

/**
 * Opens another app of the phone and tells it something. A browser has no other apps: a page of the local service
 * plays them, in a frame over this one. Gives null when there is no such page, else the app's answer, which is null
 * when the user comes back without one.
 */
export type OpenApp = (
  /** The app's name, and its page below the service's web address. */
  app: { readonly name: string; readonly page: string },
  message: object,
) => Promise<{ answer: Promise<unknown> } | null>

/** The time after which a silent page counts as none of the local service's. */
const SILENCE_MS = 15_000

/**
 * The page says "ready" to its parent, gets the message with a port, and answers there once: after that, or after
 * "back" in place of an answer, it is closed. The back key closes it too; what that means, the page says beforehand
 * with `{ ifLeft: answer }`.
 */
export const openApps =
  (lifecycle: BrowserLifecycle, web: string): OpenApp =>
  async ({ name, page }, message) => {
    // A real service would show some other page of its own, or this very app.
    if (!(await numberOfPhone(web))) return null
    const address = new URL(page, web)
    const frame = document.createElement('iframe')
    frame.src = address.href
    frame.title = name
    frame.style.cssText = 'display:block;width:100%;height:100%;border:0'
    const dialog = document.createElement('dialog')
    dialog.style.cssText = `${screenSize()};max-width:none;max-height:none;margin:auto;padding:0;overflow:hidden;border:0;background:#fff`
    dialog.append(frame)
    document.body.append(dialog)
    let ifLeft: unknown = null
    let end = (_: unknown) => {}
    const answer = new Promise<unknown>((resolve) => {
      end = resolve
    })
    const leave = () => end(ifLeft)
    dialog.oncancel = leave
    const comeBack = lifecycle.leaveFor(leave)
    dialog.showModal()
    const close = () => {
      dialog.remove()
      comeBack()
    }
    if (!(await Promise.race([isReady(frame, address.origin), answer.then(() => true)]))) {
      close()
      return null
    }
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = ({ data }) => {
      if (data?.ifLeft) ifLeft = data.ifLeft
      else end(data === 'back' ? null : data)
    }
    frame.contentWindow?.postMessage(message, address.origin, [port2])
    return { answer: answer.finally(close) }
  }

function isReady(frame: HTMLIFrameElement, service: string): Promise<boolean> {
  return new Promise((resolve) => {
    const hear = ({ source, origin, data }: MessageEvent) => {
      if (source === frame.contentWindow && origin === service && data === 'ready') end(true)
    }
    const end = (ready: boolean) => {
      clearTimeout(timer)
      removeEventListener('message', hear)
      resolve(ready)
    }
    const timer = setTimeout(end, SILENCE_MS, false)
    addEventListener('message', hear)
  })
}

/** The size of the app itself, which on wide screens stands in a frame. */
const screenSize = () =>
  matchMedia('(min-width: 600px)').matches
    ? 'width:390px;height:min(844px,calc(100dvh - 32px));border-radius:24px'
    : 'width:100vw;height:100dvh'
