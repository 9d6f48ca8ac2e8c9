import { isTrustedPage } from '~/core/trustedOrigins'

/**
 * A frame does not tell when its page cannot be had: it shows the browser's own error page. The service may let the app
 * read whether it has the page; of others it is known only that somebody answers.
 */
export async function isReachable(url: string, signal: AbortSignal): Promise<boolean> {
  const ask = (mode: RequestMode) => fetch(url, { method: 'HEAD', mode, credentials: 'omit', signal })
  const answer = isTrustedPage(url) ? await ask('cors').catch(() => null) : null
  // 405: the service has the page, but answers only whoever loads it.
  if (answer) return answer.status < 400 || answer.status === 405
  return ask('no-cors').then(
    () => true,
    () => false,
  )
}
