import type { Channel } from './Channel'
import { deviceId } from './deviceId'
import { installChannel } from './installChannel'

/** Who this device is. */
export const identity: Channel = (host) => ({
  ...installChannel(host),
  getDeviceId: () => deviceId(host.boxes),
  getAndroidId: async () => (await deviceId(host.boxes)).slice(0, 16),
  // Browsers have no advertising id.
  getOaid: () => '',
  getBrand: () => host.device.manufacturer,
  getModel: () => host.device.model,
  getOsVersion: () => host.device.osVersion,
  getVersionName: () => host.device.appVersion,
})
