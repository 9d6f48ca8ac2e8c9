import type { Channel } from './Channel'
import { deviceId } from './deviceId'

/** The device-fingerprint service. In a browser the fingerprint is the browser's random id. */
export const smFraud: Channel = ({ boxes, callApp }) => ({
  async create() {
    const serverId = await deviceId(boxes)
    // The answer comes as a call to the app, after this method has returned.
    setTimeout(() => callApp('sm_fraud', 'onSuccess', { serverId }).catch(() => {}))
    return null
  },
  getDeviceId: () => deviceId(boxes),
})
