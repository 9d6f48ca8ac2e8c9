import { renderToString } from 'react-dom/server'
import { showPrivacyDialog } from '~/account/consent/PrivacyDialog'
import { themeColors } from '~/ui/theme'
import { App } from '../App'

/** The question for the consent in the colours of the edition. The build runs this: see `scripts/firstPage.ts`. */
export function drawFirstPage(): { html: string; style: string } {
  void showPrivacyDialog(async () => true)
  const colors = Object.entries(themeColors()).map(([name, value]) => `${name}:${value}`)
  return {
    // React puts hints for the pictures before it.
    html: renderToString(<App />).replace(/^(<link[^>]*>)+/, ''),
    // Stronger than the style sheets that follow.
    style: `html:root{${colors.join(';')}}`,
  }
}
