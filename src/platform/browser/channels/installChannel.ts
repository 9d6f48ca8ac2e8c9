import type { Channel } from './Channel'

/** Where an installation came from. Nobody installs a page, so there are no codes and the defaults hold. */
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

/** Whether there is a text to read. Where the user has not allowed it yet, each look would make the browser ask. */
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
