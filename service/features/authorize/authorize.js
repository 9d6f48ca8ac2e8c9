// What the pages share that tell the app who its user is.

/** The question of the app that has opened this page, with the way to answer it. */
export const hearApp = () =>
  new Promise((resolve) => {
    addEventListener('message', ({ data, source, ports }) => {
      if (source !== parent || !ports[0] || !data?.app) return
      resolve({ ...data, answer: (message) => ports[0].postMessage(message) })
    })
    parent.postMessage('ready', '*')
  })

/** By this code the service learns whom the user has said to be. */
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
