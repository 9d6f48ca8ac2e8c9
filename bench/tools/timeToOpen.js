// This script runs in each measured page. `timeToOpen(button, place, wanted)` taps the reachable button at this place,
// and gives the ms until the wanted element of the page that it opens has been painted.
window.timeToOpen = async (button, place, wanted) => {
  const reachable = (selector) =>
    [...document.querySelectorAll(selector)].filter((element) => !element.closest('[inert]'))
  const start = performance.now()
  reachable(button)[place].click()
  while (reachable(wanted).length === 0) {
    if (performance.now() - start > 10_000) throw new Error(`Button ${place} of ${button} opens no ${wanted}`)
    await new Promise(requestAnimationFrame)
  }
  // A message that is sent in a frame arrives after the frame has been painted.
  await new Promise((painted) => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = painted
    port2.postMessage(null)
  })
  return performance.now() - start
}
