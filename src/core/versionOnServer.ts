const ANSWER_MS = 5000

/**
 * Asks the server whether it still gives out the version of the app that runs here; null when it doesn't answer. After
 * an update the files of an old version may be gone.
 */
export async function versionOnServer(): Promise<'same' | 'other' | null> {
  const page = await fetch(location.origin, {
    cache: 'no-store',
    signal: AbortSignal.timeout(ANSWER_MS),
  }).then(
    (answer) => answer.text(),
    () => '',
  )
  // Some networks, such as a hotel's, answer every request with a page of their own.
  if (!page.includes('id="splash"')) return null
  const code = document.getElementById('app-code')?.getAttribute('href')
  return !code || page.includes(code) ? 'same' : 'other'
}
