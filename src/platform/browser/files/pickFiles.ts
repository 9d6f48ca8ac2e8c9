import { leftPickers } from '../../leftPickers'
import type { BrowserLifecycle } from '../BrowserLifecycle'
import { showHostDialog } from '../hostDialog'

export interface PickOptions {
  accept: string
  multiple: boolean
  /** The camera that a phone opens in place of its files. */
  capture?: 'user' | 'environment'
}

/**
 * How long a file may take after the user has left the picker: phones first fetch or convert some. Chromium tells only
 * from 113 on that no file will come.
 */
const LATE_MS = 60_000

/** Opens the browser's file picker; an empty list when the user closes it. */
export async function pickFiles(lifecycle: BrowserLifecycle, options: PickOptions): Promise<File[]> {
  // A picker opens only soon after a tap. If the app took longer to get here, the user is asked for one more.
  if (navigator.userActivation?.isActive === false) {
    if (!(await showHostDialog(lifecycle, '从本机选择文件', '选择'))) return []
  }
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = options.accept
    input.multiple = options.multiple
    if (options.capture) input.capture = options.capture
    input.style.display = 'none'
    const uncover = lifecycle.cover()
    const picker = { openedAt: performance.now() }
    const left = new AbortController()
    let limit: ReturnType<typeof setTimeout> | undefined
    const finish = () => {
      left.abort()
      clearTimeout(limit)
      leftPickers.delete(picker)
      input.remove()
      uncover()
      resolve([...(input.files ?? [])])
    }
    input.onchange = finish
    input.oncancel = finish
    const returned = () => {
      uncover()
      leftPickers.add(picker)
      clearTimeout(limit)
      limit = setTimeout(finish, LATE_MS)
    }
    addEventListener('focus', returned, { signal: left.signal })
    // Some browsers forget an input that is not part of the page.
    document.body.append(input)
    // WebKit forgets with the first question to the system, such as that for a permission, that a click comes from a tap.
    input.showPicker()
  })
}
