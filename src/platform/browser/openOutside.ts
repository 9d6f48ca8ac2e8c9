/** A new window, which has no hold on the app. */
export function openOutside(address: string): boolean {
  const opened = window.open(address, '_blank')
  if (opened) opened.opener = null
  return opened !== null
}
