import { currentEdition } from '~/core/editions'
import { openH5GamePanel } from '~/media/public'

/** Opens a page with rules or advice for calls with strangers, in a sheet that closes with the signal. */
const openPage = (title: string, path: string, signal?: AbortSignal) =>
  void openH5GamePanel(currentEdition().urls.web + path, { title, signal })

export const openAntiFraudGuide = (signal?: AbortSignal) =>
  openPage('防诈骗指南', currentEdition().brand.texts.antiFraudGuide, signal)
export const openPlatformRules = (signal?: AbortSignal) =>
  openPage('平台规范', currentEdition().brand.texts.platformRules, signal)
