// Small things that several pages need.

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

/** Runs the work of a button once at a time, and tells when it fails. */
export function onTap(button, work) {
  button.addEventListener('click', async () => {
    button.disabled = true
    try {
      await work()
    } catch (error) {
      toast(error instanceof TypeError ? '网络连接失败，请稍后再试' : error.message)
    }
    button.disabled = false
  })
}

export const byId = (id) => document.getElementById(id)
export const person = ({ headPic }) => make('img', { class: 'head', src: headPic, alt: '' })
