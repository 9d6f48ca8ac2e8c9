// Small functions that several pages need.

/** Makes an element; texts are never read as markup. */
export function make(name, attributes = {}, ...children) {
  const element = document.createElement(name)
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, value)
  element.append(...children)
  return element
}

let last = null
export function toast(text) {
  last?.remove()
  last = make('p', { class: 'toast', role: 'status' }, text)
  document.body.append(last)
  setTimeout((one) => one.remove(), 2000, last)
}

/** Money in fen as users read it. */
export const yuan = (fen) => `¥${(fen / 100).toFixed(2)}`

/** The request for money that has had no answer yet. */
let unanswered = null
/**
 * Sends what takes money, for endpoints that take nothing twice. The money may have left although the answer was lost:
 * asking again tells. After a second loss the next tap asks the same, though the page shows by then what is left.
 */
export async function pay(path, body) {
  unanswered ??= body
  const ask = () => app.post(path, unanswered)
  try {
    const paid = await ask().catch((error) => {
      if (error.cause) throw error
      return ask()
    })
    unanswered = null
    return paid
  } catch (error) {
    if (error.cause) unanswered = null
    throw error
  }
}

/** Tells of a failure, in Chinese also where the browser has found it: a request or its answer was lost. */
export const tellFailure = (error) =>
  toast(error.name === 'Error' ? error.message : '网络连接失败，请稍后再试')

/**
 * Shows what an endpoint answers when the user first sees the page, whenever they come back to it, and after each change.
 * Gives the `onTap` of the buttons that change it. An answer that may be older than a change is not shown: the first tap
 * on a page gives it the focus too, and so asks just before the change.
 */
export function keepShown(path, show) {
  let asked = 0
  let oldest = 0
  async function load() {
    const turn = ++asked
    const answer = await app.post(path).catch((error) => {
      if (turn >= oldest) throw error
    })
    if (turn < oldest) return
    oldest = turn
    show(answer)
  }
  const look = () => load().catch(tellFailure)
  new IntersectionObserver((changes) => changes.at(-1).isIntersecting && look()).observe(document.body)
  // Behind another app the page was in sight all the time.
  addEventListener('focus', look)

  return (button, change) =>
    onTap(button, async () => {
      await change().catch(tellFailure)
      oldest = asked + 1
      // Whoever has read how the change has ended need not read that the page is older.
      await load()
        .catch(load)
        .catch(() => {})
    })
}

/** Runs the work of a button once at a time, and tells when it fails. The work may disable the button for good. */
export function onTap(button, work) {
  button.addEventListener('click', async () => {
    if (button.ariaBusy) return
    button.ariaBusy = 'true'
    try {
      await work()
    } catch (error) {
      tellFailure(error)
    }
    button.ariaBusy = null
  })
}

export const byId = (id) => document.getElementById(id)
export const person = ({ headPic }) => make('img', { class: 'head', src: headPic, alt: '' })
