/** A new window: the web view of a phone app hands its address to the system. */
export function openOutside(address: string): boolean {
  const opened = window.open(address, '_blank')
  // Whoever stands there has no hold on the app.
  if (opened) opened.opener = null
  return opened !== null
}
