import { currentEdition } from '~/core/editions'
import { assetUrl } from './pictures/Asset'

/** The colours of the current edition, as the custom properties of tokens.css. */
export function themeColors(): Readonly<Record<string, string>> {
  const { colors } = currentEdition().brand
  return {
    '--color-primary': colors.primary,
    '--color-primary-deep': colors.deep,
    '--gradient-start': colors.gradientStart,
    '--gradient-end': colors.gradientEnd,
  }
}

export function applyTheme(): void {
  const { pageTop } = currentEdition().brand.assets
  const values = { ...themeColors(), '--page-top': `url("${assetUrl(pageTop)}")` }
  for (const [name, value] of Object.entries(values)) document.documentElement.style.setProperty(name, value)
}
