// This script runs in each measured page before the page's own. `timeOfPaint(selector)` gives when the first text of
// such an element was on the screen, with no launch picture over it, in ms since the page was asked for.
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
      // The browser reports when an element was painted only if it is marked before. For a text it reports the block
      // around it.
      for (; text !== wanted.parentElement; text = text.parentElement)
        text.setAttribute('elementtiming', 'wanted')
      const splash = document.getElementById('splash')
      if (uncovered || (splash && !splash.contains(wanted))) return
      if (splash) {
        uncovered = 1
        return answer()
      }
      requestAnimationFrame(() => {
        // A message that is sent in a frame arrives after the frame has been painted.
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
