// Shows the app's notifications, which phones' browsers let no page do by itself, and leads back to its window.
let last = Promise.resolve()
/** What the last tapped notification tells the app, until the app asks for it: the page may only just be loading. */
let tapped = null

function giveTapped(page) {
  if (tapped !== null) page.postMessage({ payload: tapped })
  tapped = null
}

/** The picture, unless it takes long: until it has come, a browser shows nothing for up to 90 seconds. */
async function pictureInTime(picture) {
  const limit = AbortSignal.timeout(3000)
  await fetch(picture, { signal: limit })
    .then((answer) => answer.blob())
    .catch(() => {})
  return limit.aborted ? undefined : picture
}

async function obey({ show, cancel }, windowId, icon) {
  if (show)
    await registration.showNotification(show.title, { ...show, icon, data: { windowId, payload: show.data } })
  else for (const shown of await registration.getNotifications({ tag: cancel })) shown.close()
}

async function leadBack({ windowId, payload }) {
  tapped = payload
  const open = await clients.matchAll({ type: 'window', includeUncontrolled: true })
  const window = open.find(({ id }) => id === windowId) ?? open[0]
  if (!window) return clients.openWindow('/')
  window.postMessage({ isTapped: true })
  return window.focus()
}

addEventListener('message', (event) => {
  if (event.data.askTapped) return giveTapped(event.source)
  const picture = event.data.show && pictureInTime(event.data.show.icon)
  // One after the other: what is taken back must have been shown.
  last = last.then(async () => obey(event.data, event.source.id, await picture)).catch(console.warn)
  event.waitUntil(last)
})
addEventListener('notificationclick', (event) => {
  event.notification.close()
  event.waitUntil(leadBack(event.notification.data))
})
