import { isWebAddress } from '~/core/isWebAddress'
import { isTrustedPage } from '~/core/trustedOrigins'

export interface OwnPage {
  readonly title: string
  readonly address: string
}

export interface WebViewState {
  /** "blocked" if the browser doesn't show the address inside the app, "stopped" if the page kept the app too busy. */
  readonly phase: 'loading' | 'shown' | 'failed' | 'blocked' | 'stopped'
  /** The title and address that a page of the service has told; null while a foreign page may be in the frame. */
  readonly page: OwnPage | null
  /** Whether the opened page has been left since. The app can't tell whose a foreign page is then. */
  readonly moved: boolean
  /** The address that the phone's browser can open instead. */
  readonly address: string
  /** Counts the tries. Each try has a new frame. */
  readonly attempt: number
}

interface Shown {
  readonly url: string
  readonly state: WebViewState
}

/** Whether a foreign page may be in sight, which it can be even before its load has ended. */
export const showsForeignPage = ({ url, state: { phase, page } }: Shown): boolean =>
  page === null && (phase === 'shown' || (phase === 'loading' && !isTrustedPage(url)))

/** Gives the host of the opened page; empty for pages of the service, and once the page may have been left. */
export const foreignHost = ({ url, state: { moved } }: Shown): string =>
  isWebAddress(url) && !isTrustedPage(url) && !moved ? new URL(url).host : ''
