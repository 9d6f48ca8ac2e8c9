import { ChannelError, NOT_IMPLEMENTED } from '../../Platform'
import { apk } from './apk'
import { appSettings } from './appSettings'
import { call } from './BrowserChannels'
import type { Channel, ChannelMethods } from './Channel'
import { installChannel } from './installChannel'
import { lateInit } from './lateInit'

const modules: Record<string, Channel> = {
  apk,
  app_settings: appSettings,
  channel: installChannel,
  late_init: lateInit,
  // There is nothing to hide, since the page has no splash picture of its own.
  splash: () => ({ hide: () => true }),
}

/** The channel that many modules share: `{module, method, arguments}`. */
export const nativeBridge: Channel = (host) => {
  const made = new Map<string, ChannelMethods>()
  return {
    invoke({ module, method, arguments: args }) {
      if (!Object.hasOwn(modules, module)) {
        throw new ChannelError(NOT_IMPLEMENTED, `A browser has no bridge module ${module}`)
      }
      const methods = made.get(module) ?? modules[module]!(host)
      made.set(module, methods)
      return call(methods, module, method, args)
    },
  }
}
