import type { Channel } from './Channel'
import { deviceId } from './deviceId'

/** Who this device is. */
export const identity: Channel = ({ boxes, device }) => ({
  getDeviceId: () => deviceId(boxes),
  getAndroidId: async () => (await deviceId(boxes)).slice(0, 16),
  // Browsers have no advertising id.
  getOaid: () => '',
  getBrand: () => device.manufacturer,
  getModel: () => device.model,
  getOsVersion: () => device.osVersion,
  getVersionName: () => device.appVersion,
})
