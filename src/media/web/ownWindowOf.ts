import { isTrustedOrigin } from '~/core/trustedOrigins'

/** Gives the window of the page in a frame if it is of the app's own origin and trusted; otherwise null. */
export function ownWindowOf(frame: HTMLIFrameElement | null): Window | null {
  try {
    const page = frame?.contentWindow
    return page && isTrustedOrigin(page.origin) ? page : null
  } catch {
    return null
  }
}
