/**
 * The port through which the page and the phone app around it send each other texts. README.md beside this file has the
 * details.
 */
export interface PhonePort {
  postMessage(text: string): void
  onmessage: ((event: MessageEvent) => void) | null
}

declare global {
  interface Window {
    /** The ports that the phone has sent before the code for them had come; `app/launch/launch.ts` keeps them. */
    earlyPorts?: PhonePort[]
  }
}

/** Calls `found` with each port that the phone gives the page. */
export type PhonePorts = (found: (port: PhonePort) => void) => void

/**
 * The ports that the web view gives its page: Android puts one into the page as `phoneApp`, HarmonyOS sends one
 * once the page has loaded, and may send further ones. Null in a browser. A page that stands in another one, or that
 * another one has opened, belongs to that page and not to the app around it.
 */
export function findPhonePorts(announced: boolean): PhonePorts | null {
  if (window.parent !== window || window.opener) return null
  const injected = (window as { phoneApp?: PhonePort }).phoneApp
  if (typeof injected?.postMessage === 'function') return (found) => found(injected)
  if (!announced) return null
  return (found) => {
    window.earlyPorts?.forEach(found)
    hearSentPorts(found)
  }
}

export const hearSentPorts: PhonePorts = (found) =>
  addEventListener('message', (event) => {
    const [port] = event.ports
    if (port && isFromWebView(event)) found(port)
  })

/**
 * Whether a message comes from the web view itself. Messages from frames and other windows have a source, and once that
 * is gone still another origin.
 */
const isFromWebView = ({ source, origin }: MessageEvent) =>
  source === null && (origin === '' || origin === location.origin)
