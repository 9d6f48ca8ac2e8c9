import type { Channel } from './Channel'
import { deviceId } from './deviceId'

/** The device-fingerprint service; here a fingerprint is the random id of this browser. */
export const smFraud: Channel = ({ boxes, callApp }) => ({
  async create() {
    const serverId = await deviceId(boxes)
    // The answer comes as a call to the app, after this method has returned.
    setTimeout(() => callApp('sm_fraud', 'onSuccess', { serverId }).catch(() => {}))
    return null
  },
  getDeviceId: () => deviceId(boxes),
})
