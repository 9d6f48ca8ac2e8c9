// This script runs in the app's page from its start.

const frame = () => new Promise((next) => requestAnimationFrame(next))
const row = '[data-conversation]'

/** Counts how often the list of conversations is redrawn within a frame, until `stopWatching`. */
window.watchConversations = () => {
  const list = document.querySelector(row).closest('[data-scroller]')
  let redraws = 0
  let inFrame = 0
  let running = true
  // React changes the document once in each redraw. Arriving portraits change it too, and don't count.
  const changes = new MutationObserver((records) => {
    if (records.some(({ target }) => !(target.parentElement ?? target).closest('[aria-label$="的主页"]'))) {
      redraws = Math.max(redraws, ++inFrame)
    }
  })
  changes.observe(list, { subtree: true, childList: true, characterData: true })
  const count = async () => {
    while (running) {
      await frame()
      inFrame = 0
    }
  }
  void count()
  window.stopWatching = () => {
    running = false
    changes.disconnect()
    return redraws
  }
}

/** Reads all rows from the top to the end, as "id: text". */
window.readConversations = async () => {
  const list = document.querySelector(row).closest('[data-scroller]')
  const rows = new Map()
  for (list.scrollTop = 0; ; list.scrollTop += 400) {
    const atEnd = () => list.scrollTop + list.clientHeight >= list.scrollHeight - 1
    const bottom = () =>
      Math.max(...[...list.querySelectorAll(row)].map((each) => each.getBoundingClientRect().bottom))
    do await frame()
    while (!atEnd() && bottom() < list.getBoundingClientRect().bottom)
    await frame()
    const shown = [...list.querySelectorAll(row)].sort(
      (a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top,
    )
    for (const each of shown) {
      const { conversation } = each.dataset
      rows.set(conversation, `${conversation}: ${each.textContent}`)
    }
    if (atEnd()) return [...rows.values()]
  }
}

/** Opens the message tab as soon as there is one. Gives the time until its first rows are drawn. */
window.timeOfFirstRows = async () => {
  let tab = null
  while (!tab) {
    await frame()
    tab = [...document.querySelectorAll('nav button')].find((button) => button.textContent.includes('消息'))
  }
  const start = performance.now()
  tab.click()
  while (!document.querySelector(row)) await frame()
  await frame()
  return performance.now() - start
}
