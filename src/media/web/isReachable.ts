import { isTrustedPage } from '~/core/trustedOrigins'

/**
 * Whether a web page can be loaded. A frame doesn't tell: it then shows the browser's own error page. For pages of the
 * service, the status is checked; for others, only that their host answers.
 */
export async function isReachable(url: string, signal: AbortSignal): Promise<boolean> {
  const ask = (mode: RequestMode) => fetch(url, { method: 'HEAD', mode, credentials: 'omit', signal })
  const answer = isTrustedPage(url) ? await ask('cors').catch(() => null) : null
  // With 405 the service has the page, but refuses this kind of request.
  if (answer) return answer.status < 400 || answer.status === 405
  return ask('no-cors').then(
    () => true,
    () => false,
  )
}
