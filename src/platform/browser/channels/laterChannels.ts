import { alipay } from './alipay'
import { alipayCycle } from './alipayCycle'
import type { Channel } from './Channel'
import { huaweiShop } from './huaweiShop'
import { imageCropper } from './imageCropper'
import { imageSaver } from './imageSaver'
import { photoPicker } from './photoPicker'
import { storyAudio } from './storyAudio'
import { voiceSign } from './voiceSign'

/** The channels that the first page doesn't need. This file is fetched with the first call of one of them. */
export const laterChannels: Record<string, Channel> = {
  alipay_sdk: alipay,
  imagecropper: imageCropper,
  native_alipay_cycle: alipayCycle,
  native_iap: huaweiShop,
  native_image_saver: imageSaver,
  native_photo_picker: photoPicker,
  native_story_audio: storyAudio,
  native_voice_sign: voiceSign,
}
