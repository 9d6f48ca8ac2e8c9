// Runs in each measured page, before its own scripts. `timeOfFirst(selector)` gives the time, in ms since the
// page was asked for, at which such an element had been painted and the launch picture was gone.
window.timeOfFirst = (selector) =>
  new Promise((resolve) => {
    const look = () => {
      const element = document.querySelector(selector)
      if (!element?.checkVisibility() || document.getElementById('splash')) return requestAnimationFrame(look)
      // What follows the frame finds it painted.
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now())
      port2.postMessage(null)
    }
    look()
  })
