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

/** Runs the work of a button once at a time, and tells when it fails. The work may disable the button for good. */
export function onTap(button, work) {
  button.addEventListener('click', async () => {
    if (button.ariaBusy) return
    button.ariaBusy = 'true'
    try {
      await work()
    } catch (error) {
      toast(error instanceof TypeError ? '网络连接失败，请稍后再试' : error.message)
    }
    button.ariaBusy = null
  })
}

export const byId = (id) => document.getElementById(id)
export const person = ({ headPic }) => make('img', { class: 'head', src: headPic, alt: '' })
