import { app } from './app'
import type { Channel } from './Channel'
import { crashReport } from './crashReport'
import { identity } from './identity'
import { installChannel } from './installChannel'
import { location } from './location'
import { nativeBridge } from './nativeBridge'
import { notification } from './notification'
import { ohosNotification } from './ohosNotification'
import { ohosPermission } from './ohosPermission'
import { permission } from './permission'
import { pushRoute } from './pushRoute'
import { realName } from './realName'
import { smFraud } from './smFraud'

/**
 * The channels that a browser answers from the start on. `loadChannel.ts` has the rest; all others are not implemented.
 */
export const channelTable: Record<string, Channel> = {
  app_channel: installChannel,
  crash_report: crashReport,
  native_app: app,
  native_bridge: nativeBridge,
  native_header: identity,
  native_location: location,
  native_notification: notification,
  native_ohos_notification: ohosNotification,
  native_ohos_permission: ohosPermission,
  native_permission: permission,
  native_push_route: pushRoute,
  native_realname: realName,
  sm_fraud: smFraud,
}
