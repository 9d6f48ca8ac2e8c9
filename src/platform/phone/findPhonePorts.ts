/** How the page and the phone app around it write to each other; README.md beside this file tells the rest. */
export interface PhonePort {
  postMessage(text: string): void
  onmessage: ((event: MessageEvent) => void) | null
}

declare global {
  interface Window {
    /** What the phone has sent before the code for it had come: `app/launch/launch.ts` keeps it. */
    earlyPorts?: PhonePort[]
  }
}

/** Hands over each port that the phone gives the page. */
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

/** Frames and other windows have a window, and once that is gone still an address of their own. */
const isFromWebView = ({ source, origin }: MessageEvent) =>
  source === null && (origin === '' || origin === location.origin)
