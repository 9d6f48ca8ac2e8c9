import { currentEdition } from '~/core/editions'
import { assetUrl } from './pictures/Asset'

/** The colours of the current edition and the light at the top of its pages, as the custom properties of tokens.css. */
export function themeValues(): Readonly<Record<string, string>> {
  const { colors, assets } = currentEdition().brand
  return {
    '--color-primary': colors.primary,
    '--color-primary-deep': colors.deep,
    '--gradient-start': colors.gradientStart,
    '--gradient-end': colors.gradientEnd,
    '--page-top': `url("${assetUrl(assets.pageTop)}")`,
  }
}

export function applyTheme(): void {
  for (const [name, value] of Object.entries(themeValues()))
    document.documentElement.style.setProperty(name, value)
}
