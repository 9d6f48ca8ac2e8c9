import type { Clipboard } from '../Platform'

export const browserClipboard: Clipboard = {
  async write(text) {
    try {
      await navigator.clipboard.writeText(text)
    } catch {
      copyBySelection(text)
    }
  },

  async read() {
    try {
      return await navigator.clipboard.readText()
    } catch {
      return ''
    }
  },
}

/** Copies a text in the old way, for pages over plain http, where the browser has no clipboard to write to. */
function copyBySelection(text: string): void {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  const focused = document.activeElement
  // While a modal dialog is open, text can be selected only inside it.
  const parent = [...document.querySelectorAll('dialog[open]')].at(-1) ?? document.body
  parent.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (focused instanceof HTMLElement) focused.focus()
  if (!copied) throw new Error('The browser refuses to copy')
}
