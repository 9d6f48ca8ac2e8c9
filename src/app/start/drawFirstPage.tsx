import { renderToString } from 'react-dom/server'
import { showPrivacyDialog } from '~/account/consent/PrivacyDialog'
import { currentEdition, perEdition } from '~/core/editions'
import { themeColors } from '~/ui/theme'
import { App } from '../App'

/** The description of the app for search engines. */
const description = perEdition({
  common:
    '在暖屿认识附近的人：打个招呼，聊聊天，语音或视频通话，送一份小礼物，分享每天的动态。真人认证，安心交友。',
  nolo: '来Nolo遇见聊得来的人：看看谁在附近，发消息，打语音和视频电话，晒动态，送礼物。真人认证，放心认识新朋友。',
})

/**
 * The edition's texts for index.html, and the question for the consent in its colours. The build runs this function;
 * see `scripts/firstPage.ts`.
 */
export function drawFirstPage(): Record<'title' | 'description' | 'html' | 'style', string> {
  void showPrivacyDialog(async () => true)
  const colors = Object.entries(themeColors()).map(([name, value]) => `${name}:${value}`)
  return {
    title: currentEdition().name,
    description: description(),
    // React puts hints for the pictures before the view; they are removed.
    html: renderToString(<App />).replace(/^(<link[^>]*>)+/, ''),
    // "html:root" is stronger than ":root" in the style sheets that follow.
    style: `html:root{${colors.join(';')}}`,
  }
}
