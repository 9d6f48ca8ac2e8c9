// Shared by the pages that tell the app who its user is.

/** Waits for the question of the app that has opened this page. Gives the question, with `answer` to answer it. */
export const hearApp = () =>
  new Promise((resolve) => {
    addEventListener('message', ({ data, source, ports }) => {
      if (source !== parent || !ports[0] || !data?.app) return
      resolve({ ...data, answer: (message) => ports[0].postMessage(message) })
    })
    parent.postMessage('ready', '*')
  })

/** Fetches a code by which the service learns which account the user has chosen. */
export async function codeFor(provider, account) {
  const response = await fetch('/api/authorize/code', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ provider, account }),
  })
  const { code, data, message } = await response.json()
  if (code !== 200) throw new Error(message)
  return data.code
}
