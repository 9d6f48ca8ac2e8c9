// Runs in each measured page, before its own scripts. `timeOfPaint(selector)` gives the time, in ms since the page
// was asked for, at which the first text of such an element was on the screen, with no launch picture over it.
window.timeOfPaint = (selector) =>
  new Promise((resolve) => {
    let painted = 0
    let uncovered = 0
    const answer = () => {
      if (!painted || !uncovered) return
      observer.disconnect()
      resolve(Math.max(painted, uncovered))
    }
    new PerformanceObserver((list) => {
      painted ||= list.getEntries()[0].renderTime
      answer()
    }).observe({ type: 'element', buffered: true })

    const hasText = (element) =>
      [...element.childNodes].some(({ nodeType, data }) => nodeType === 3 && data.trim())
    const look = () => {
      const wanted = document.querySelector(selector)
      let text = wanted && [wanted, ...wanted.querySelectorAll('*')].find(hasText)
      if (!text) return
      // The browser reports the painting of elements that are marked before it: of the block that holds a text.
      for (; text !== wanted.parentElement; text = text.parentElement)
        text.setAttribute('elementtiming', 'wanted')
      const splash = document.getElementById('splash')
      if (uncovered || (splash && !splash.contains(wanted))) return
      if (splash) {
        uncovered = 1
        return answer()
      }
      requestAnimationFrame(() => {
        // What follows the frame finds it painted.
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = () => {
          uncovered = performance.now()
          answer()
        }
        port2.postMessage(null)
      })
    }
    const observer = new MutationObserver(look)
    observer.observe(document, { childList: true, subtree: true })
  })
