import type { Channel } from './Channel'
import { deviceId } from './deviceId'

/** The device's ids and names. */
export const identity: Channel = ({ boxes, appVersion, device }) => ({
  getDeviceId: () => deviceId(boxes),
  getAndroidId: async () => (await deviceId(boxes)).slice(0, 16),
  // Browsers have no advertising id.
  getOaid: () => '',
  getBrand: async () => (await device()).manufacturer,
  getModel: async () => (await device()).model,
  getOsVersion: async () => (await device()).osVersion,
  getVersionName: () => appVersion,
})
