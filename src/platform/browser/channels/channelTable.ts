import { alipay } from './alipay'
import { alipayCycle } from './alipayCycle'
import { app } from './app'
import type { Channel } from './Channel'
import { crashReport } from './crashReport'
import { huaweiLogin } from './huaweiLogin'
import { huaweiShop } from './huaweiShop'
import { identity } from './identity'
import { imageCropper } from './imageCropper'
import { imageSaver } from './imageSaver'
import { installChannel } from './installChannel'
import { location } from './location'
import { nativeBridge } from './nativeBridge'
import { notification } from './notification'
import { ohosNotification } from './ohosNotification'
import { ohosPermission } from './ohosPermission'
import { permission } from './permission'
import { photoPicker } from './photoPicker'
import { pushRoute } from './pushRoute'
import { realName } from './realName'
import { smFraud } from './smFraud'
import { storyAudio } from './storyAudio'
import { voiceSign } from './voiceSign'
import { wechat } from './wechat'

/** Every channel that a browser answers; the others are not implemented. */
export const channelTable: Record<string, Channel> = {
  alipay_sdk: alipay,
  app_channel: installChannel,
  crash_report: crashReport,
  imagecropper: imageCropper,
  native_alipay_cycle: alipayCycle,
  native_app: app,
  native_bridge: nativeBridge,
  native_header: identity,
  native_huawei_quick_login: huaweiLogin,
  native_iap: huaweiShop,
  native_image_saver: imageSaver,
  native_location: location,
  native_notification: notification,
  native_ohos_notification: ohosNotification,
  native_ohos_permission: ohosPermission,
  native_permission: permission,
  native_photo_picker: photoPicker,
  native_push_route: pushRoute,
  native_realname: realName,
  native_story_audio: storyAudio,
  native_voice_sign: voiceSign,
  native_wechat: wechat,
  sm_fraud: smFraud,
  wechat_sdk: wechat,
}
