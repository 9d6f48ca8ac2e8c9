import type { Channel } from './Channel'
import { deviceId } from './deviceId'

/** The device-fingerprint service; here a fingerprint is the random id of this browser. */
export const smFraud: Channel = ({ boxes, callApp }) => ({
  async create() {
    const serverId = await deviceId(boxes)
    // The answer is a call of its own, after this one has returned.
    setTimeout(() => callApp('sm_fraud', 'onSuccess', { serverId }).catch(() => {}))
    return null
  },
  getDeviceId: () => deviceId(boxes),
})
