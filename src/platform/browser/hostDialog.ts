import type { BrowserLifecycle } from './BrowserLifecycle'

/**
 * Shows a few words and a button over the app, as a phone's system would. True for the button. The dialog belongs to
 * the host, so it doesn't use the app's views.
 */
export function showHostDialog(lifecycle: BrowserLifecycle, text: string, button: string): Promise<boolean> {
  return new Promise((resolve) => {
    const dialog = document.createElement('dialog')
    dialog.style.cssText =
      'width:280px;padding:24px 20px 16px;border:0;border-radius:14px;text-align:center;font:0.9375rem/1.6 sans-serif;color:#333;background:#fff'
    const words = document.createElement('p')
    words.textContent = text
    words.style.cssText = 'margin:0 0 18px;white-space:pre-line;overflow-wrap:anywhere'
    const confirm = document.createElement('button')
    confirm.textContent = button
    confirm.style.cssText =
      'width:100%;height:42px;border:0;border-radius:21px;font-size:0.9375rem;color:#fff;background:var(--color-primary,#333)'
    dialog.append(words, confirm)
    document.body.append(dialog)
    const uncover = lifecycle.cover(() => close(false))
    const close = (confirmed: boolean) => {
      dialog.remove()
      uncover()
      resolve(confirmed)
    }
    confirm.onclick = () => close(true)
    dialog.oncancel = () => close(false)
    dialog.showModal()
  })
}
