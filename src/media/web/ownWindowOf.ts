import { isTrustedOrigin } from '~/core/trustedOrigins'

/** The window of a trusted page that the browser lets the app touch: one of the app's own origin. */
export function ownWindowOf(frame: HTMLIFrameElement | null): Window | null {
  try {
    const page = frame?.contentWindow
    return page && isTrustedOrigin(page.origin) ? page : null
  } catch {
    return null
  }
}
