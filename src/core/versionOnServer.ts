const ANSWER_MS = 5000

/**
 * Which version of the app its server gives out now, beside the one that runs here; null when it doesn't answer. With
 * another one there, the files of this one are gone.
 */
export async function versionOnServer(): Promise<'same' | 'other' | null> {
  const page = await fetch(location.origin, {
    cache: 'no-store',
    signal: AbortSignal.timeout(ANSWER_MS),
  }).then(
    (answer) => answer.text(),
    () => '',
  )
  // A hotel's network answers everything with a page of its own.
  if (!page.includes('id="splash"')) return null
  const code = document.getElementById('app-code')?.getAttribute('href')
  return !code || page.includes(code) ? 'same' : 'other'
}
