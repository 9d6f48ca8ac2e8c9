/** How the page and the phone app around it write to each other; README.md beside this file tells the rest. */
export interface PhonePort {
  postMessage(text: string): void
  onmessage: ((event: MessageEvent) => void) | null
}

/**
 * The port that the web view gives its page: Android puts it into the page as `phoneApp`, HarmonyOS sends it
 * once the page has loaded. Null in a browser. A page that stands in another one, or that another one has
 * opened, belongs to that page and not to the app around it.
 */
export function findPhonePort(announced: boolean): Promise<PhonePort> | null {
  if (window.parent !== window || window.opener) return null
  const injected = (window as { phoneApp?: PhonePort }).phoneApp
  if (typeof injected?.postMessage === 'function') return Promise.resolve(injected)
  return announced ? sentPort() : null
}

function sentPort(): Promise<PhonePort> {
  return new Promise((resolve) => {
    const hear = (event: MessageEvent) => {
      const [port] = event.ports
      if (!port || !isFromWebView(event)) return
      removeEventListener('message', hear)
      resolve(port)
    }
    addEventListener('message', hear)
  })
}

/** Frames and other windows have a window, and once that is gone still an address of their own. */
const isFromWebView = ({ source, origin }: MessageEvent) =>
  source === null && (origin === '' || origin === location.origin)
