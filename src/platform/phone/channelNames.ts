/** The channels between the app and the phone. README.md beside this file tells what each does. */
export const phoneChannels = [
  'alipay_sdk',
  'app_channel',
  'carrier_login',
  'carrier_login_events',
  'crash_report',
  'native_alipay_cycle',
  'native_app',
  'native_app_lifecycle_events',
  'native_bridge',
  'native_header',
  'native_huawei_quick_login',
  'native_iap',
  'native_image_saver',
  'native_location',
  'native_notification',
  'native_notification_events',
  'native_ohos_notification',
  'native_ohos_permission',
  'native_permission',
  'native_push_route',
  'native_push_route_events',
  'native_realname',
  'native_wechat',
  'native_wechat_events',
  'sm_fraud',
  'wechat_sdk',
  'wechat_sdk_events',
] as const

/** The channels that the page answers itself: their files are in the page, where the phone cannot reach them. */
export const pageChannels = [
  'imagecropper',
  'native_photo_picker',
  'native_story_audio',
  'native_voice_sign',
] as const

export type ChannelName = (typeof phoneChannels | typeof pageChannels)[number]
