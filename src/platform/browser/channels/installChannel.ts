import type { Channel } from './Channel'

/** The shop from which the app was installed. Nobody installs a page, so there are no codes and the defaults hold. */
export const installChannel: Channel = () => ({
  getChannel: () => '',
  getChannelCode: () => '',
  getExternalChannel: () => '',
  getInnerChannel: () => '',
  refreshInstallData: () => false,
  getRpCode: () => '',
  clearRpCode: () => null,
  shouldReadClipboard,
  clearClipboard: () => false,
})

/** Whether there is a text to read. Without the user's permission the browser would ask for it at each look. */
async function shouldReadClipboard(): Promise<boolean> {
  try {
    const { state } = await navigator.permissions.query({ name: 'clipboard-read' as PermissionName })
    if (state !== 'granted') return false
    const items = await navigator.clipboard.read()
    return items.some(({ types }) => types.includes('text/plain'))
  } catch {
    return false
  }
}
