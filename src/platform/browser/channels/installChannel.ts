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
  // To look for a code would make the browser ask the user about the clipboard at every start.
  shouldReadClipboard: () => false,
  clearClipboard: () => false,
})
