import type { BrowserLifecycle } from '../BrowserLifecycle'
import { showHostDialog } from '../hostDialog'

export interface PickOptions {
  accept: string
  multiple: boolean
  /** The camera that a phone opens in place of its files. */
  capture?: 'user' | 'environment'
}

/** Opens the browser's file picker; an empty list when the user closes it. */
export async function pickFiles(lifecycle: BrowserLifecycle, options: PickOptions): Promise<File[]> {
  // A picker opens only soon after a tap. If the app took longer to get here, the user is asked for one more.
  if (navigator.userActivation?.isActive === false) {
    if (!(await showHostDialog(lifecycle, '从这台设备中选择文件', '选择'))) return []
  }
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = options.accept
    input.multiple = options.multiple
    if (options.capture) input.capture = options.capture
    input.style.display = 'none'
    const uncover = lifecycle.cover()
    const finish = () => {
      input.remove()
      uncover()
      resolve([...(input.files ?? [])])
    }
    input.onchange = finish
    input.oncancel = finish
    // Some browsers forget an input that is not part of the page.
    document.body.append(input)
    input.click()
  })
}
