import type { BrowserLifecycle } from './BrowserLifecycle'

/** Opens an address in a new window, which has no access to the app. */
export function openOutside(address: string): boolean {
  const opened = window.open(address, '_blank')
  if (opened) opened.opener = null
  return opened !== null
}

/**
 * Opens an address as `openOutside` does, or asks the user for one more tap: a browser opens a window only soon after
 * one, and WebKit counts none in a frame's page.
 */
export function openWithTap(address: string, lifecycle: BrowserLifecycle): void {
  if (!openOutside(address)) void askForTap(address, lifecycle)
}

async function askForTap(address: string, lifecycle: BrowserLifecycle): Promise<void> {
  const { showHostDialog } = await import('./hostDialog')
  const name = new URL(address).host || address
  if (await showHostDialog(lifecycle, `即将离开应用，打开\n${name}`, '打开')) openOutside(address)
}
