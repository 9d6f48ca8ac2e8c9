/** Opens an address in a new window, which has no access to the app. */
export function openOutside(address: string): boolean {
  const opened = window.open(address, '_blank')
  if (opened) opened.opener = null
  return opened !== null
}
