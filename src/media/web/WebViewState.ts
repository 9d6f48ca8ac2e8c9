import { isWebAddress } from '~/core/isWebAddress'
import { isTrustedPage } from '~/core/trustedOrigins'

export interface OwnPage {
  readonly title: string
  readonly address: string
}

export interface WebViewState {
  /** "blocked" is an address that the browser does not show inside the app, "stopped" a page that kept it too busy. */
  readonly phase: 'loading' | 'shown' | 'failed' | 'blocked' | 'stopped'
  /** What a page of the service tells of itself. Null while any other page may stand in the frame. */
  readonly page: OwnPage | null
  /** Another page has come since the one that was opened: of a foreign one nobody can tell whose it is. */
  readonly moved: boolean
  /** What the system's browser can show instead. */
  readonly address: string
  /** Each try has a frame of its own. */
  readonly attempt: number
}

interface Shown {
  readonly url: string
  readonly state: WebViewState
}

/** Whether a page of somebody else may be in sight. One that never ends loading can be seen all the same. */
export const showsForeignPage = ({ url, state: { phase, page } }: Shown): boolean =>
  page === null && (phase === 'shown' || (phase === 'loading' && !isTrustedPage(url)))

/** The host whose page was opened; empty for the service's own pages, and once another page may stand in its place. */
export const foreignHost = ({ url, state: { moved } }: Shown): string =>
  isWebAddress(url) && !isTrustedPage(url) && !moved ? new URL(url).host : ''
